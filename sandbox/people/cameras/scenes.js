/** What each camera sees: drawn for one frame of a clip whose last frame leads back to its first. Runs in the page of `encode.mjs`. */
globalThis.drawScene = (pen, scene, { width, height, frame, frames, fps }) => {
  // Scenes are laid out on 640 by 360 and scaled by width alone, to 2 for 1280 and 0.75 for 480,
  // so a clip has to keep the 16:9 shape.
  const scale = width / 640
  // Runs from 0 to just below 1: the last of 100 frames is at 0.99, and the next step would be 1,
  // which must look like 0.
  const turn = frame / frames
  // Cycles have to be whole numbers, or the clip jumps where it loops. The offset is a share of
  // one cycle. `wave(1)` reaches 1 after a quarter of the clip and -1 after three quarters.
  const wave = (cycles, offset = 0) => Math.sin((turn * cycles + offset) * 2 * Math.PI)
  const box = (color, x, y, w, h) => {
    pen.fillStyle = color
    pen.fillRect(x, y, w, h)
  }
  // On an empty path lineTo only sets the starting point, so no moveTo is needed, and fill closes
  // the outline.
  const shape = (color, ...points) => {
    pen.fillStyle = color
    pen.beginPath()
    for (const [x, y] of points) pen.lineTo(x, y)
    pen.fill()
  }
  const disc = (color, x, y, radius) => {
    pen.fillStyle = color
    pen.beginPath()
    pen.arc(x, y, radius, 0, 2 * Math.PI)
    pen.fill()
  }
  // The point x, y is on the ground between the feet, and everything else is measured in `size`. A
  // step of 0 puts the legs together, 1 or -1 spreads them widest.
  const walker = (color, x, y, size, step) => {
    disc('#d9b9a0', x, y - size * 1.5, size * 0.22)
    box(color, x - size * 0.25, y - size * 1.25, size * 0.5, size * 0.7)
    shape(
      '#28303c',
      [x - size * 0.2, y - size * 0.6],
      [x + size * 0.2, y - size * 0.6],
      [x + step * size * 0.3, y],
      [x - step * size * 0.3, y],
    )
  }
  // Here x is the rear end and `size` the length. The lamp is on the right, so a car has to drive
  // to the right to look as if it goes forwards.
  const car = (color, x, y, size) => {
    shape(
      color,
      [x + size * 0.2, y - size * 0.5],
      [x + size * 0.75, y - size * 0.5],
      [x + size * 0.9, y - size * 0.28],
      [x + size * 0.1, y - size * 0.28],
    )
    box(color, x, y - size * 0.3, size, size * 0.22)
    disc('#14181f', x + size * 0.22, y - size * 0.06, size * 0.1)
    disc('#14181f', x + size * 0.78, y - size * 0.06, size * 0.1)
    box('#fff3c4', x + size * 0.95, y - size * 0.26, size * 0.05, size * 0.08)
  }

  const scenes = {
    pier() {
      box('#b9cbd9', 0, 0, 640, 170)
      shape('#8fa3b3', [0, 170], [0, 130], [120, 105], [240, 140], [380, 100], [520, 135], [640, 115], [640, 170])
      box('#54748c', 0, 170, 640, 190)
      for (let row = 0; row < 7; row++) box('#6b8aa1', 40 + row * 83 + 14 * wave(1, row / 7), 190 + row * 18, 60, 3)
      // The boat is 150 wide and goes from -160 to 640, out of sight at both ends, which hides the
      // jump back.
      const x = -160 + turn * 800
      shape('#f3f5f7', [x, 205], [x + 150, 205], [x + 130, 232], [x + 16, 232])
      box('#dfe6ec', x + 30, 182, 84, 23)
      box('#3f5f78', x + 36, 188, 72, 8)
      shape('#8a7a66', [0, 360], [0, 300], [300, 280], [330, 360])
      for (const post of [40, 140, 240]) box('#5b4f41', post, 262, 8, 50)
      walker('#c2553c', 190 + 40 * wave(1), 322, 30, wave(8))
    },
    entrance() {
      box('#c6cdd2', 0, 0, 640, 240)
      box('#8d9296', 0, 240, 640, 120)
      box('#dfe6ea', 190, 60, 260, 180)
      // The doors slide apart by up to 55 and close again in the first half; in the second half
      // the wave is negative and they stay shut.
      const open = 55 * Math.max(0, wave(1))
      box('#7fa3b8', 200 - open, 70, 118, 170)
      box('#7fa3b8', 322 + open, 70, 118, 170)
      box('#3f4a52', 250, 36, 140, 16)
      for (const x of [70, 540]) {
        box('#7a5b41', x, 210, 36, 40)
        disc('#4f7a52', x + 18, 190, 32)
      }
      walker('#b0703c', 700 - turn * 760, 320, 48, wave(8))
      walker('#3d5876', -40 + turn * 740, 345, 56, wave(8, 0.4))
    },
    lobby() {
      box('#d9d4ca', 0, 0, 640, 220)
      box('#b3aa9b', 0, 220, 640, 140)
      for (const x of [30, 170, 310]) box('#8fb0c4', x, 40, 110, 150)
      box('#6d5b49', 440, 190, 160, 70)
      box('#8b7661', 430, 180, 180, 14)
      walker('#3c5f8a', 520, 190, 34, 0)
      walker('#46795c', 60 + turn * 560, 320, 52, wave(8))
      walker('#a0586e', 600 - turn * 620, 290, 44, wave(8, 0.3))
    },
    garage() {
      box('#4d535c', 0, 0, 640, 360)
      box('#3b4048', 0, 0, 640, 120)
      for (let x = 20; x < 640; x += 155) box('#e2c04a', x, 130, 5, 90)
      for (const [place, color] of ['#94a3b8', '#7f3f3a', '#405d7c'].entries()) car(color, 38 + place * 155, 200, 120)
      box('#f5f3dc', 120, 20, 110, 8)
      box('#f5f3dc', 400, 20, 110, 8)
      car('#d8dde3', -190 + turn * 840, 315, 180)
    },
    gate() {
      box('#a9bfcf', 0, 0, 640, 190)
      box('#7b8a72', 0, 150, 640, 50)
      box('#686d73', 0, 200, 640, 160)
      // The dashes are 120 apart and move by 120 in a clip, so each ends where the next one began.
      // Taking off 60 puts the wrap outside the picture: a 56 wide dash at -60 ends at -4.
      for (let place = 0; place < 6; place++) box('#e9e9e4', ((place * 120 + turn * 120) % 720) - 60, 275, 56, 5)
      box('#e8e4da', 430, 90, 120, 130)
      box('#5f7f95', 446, 110, 88, 48)
      const lift = Math.max(0, wave(1)) * 1.2
      pen.save()
      // Moves the origin to the hinge, so the barrier turns around it. Its eight parts lie to the
      // left, where a positive angle lifts them. The restore below is needed before the car is
      // drawn.
      pen.translate(424, 205)
      pen.rotate(lift)
      for (let part = 0; part < 8; part++) box(part % 2 ? '#f4f4f0' : '#c8402f', -40 * (part + 1), -5, 40, 10)
      pen.restore()
      car('#35557a', -200 + turn * 840, 335, 190)
    },
    roof() {
      box('#8fb3d1', 0, 0, 640, 230)
      for (const [place, y] of [40, 85, 60].entries()) {
        // Three clouds 260 apart share a track of 780 and go round it once in a clip. At -90 and
        // at 690 a cloud is wholly outside the picture, so its wrap is not seen.
        const x = ((place * 260 + turn * 780) % 780) - 90
        disc('#eef3f7', x, y, 22)
        disc('#eef3f7', x + 26, y - 8, 28)
        disc('#eef3f7', x + 54, y, 20)
      }
      for (const [place, top] of [150, 110, 170, 130, 160, 95, 145].entries()) box('#6f8396', place * 95, top, 80, 230 - top)
      box('#9a9e9b', 0, 230, 640, 130)
      for (const x of [120, 400]) {
        box('#c9ced2', x, 225, 120, 80)
        disc('#59636c', x + 60, 265, 30)
        pen.save()
        pen.translate(x + 60, 265)
        // Four full turns in a clip, which brings the fan back to its first position.
        pen.rotate(turn * 8 * Math.PI)
        box('#aeb7bf', -27, -4, 54, 8)
        box('#aeb7bf', -4, -27, 8, 54)
        pen.restore()
      }
    },
  }

  // Nothing clears the canvas between frames, so a scene has to paint its whole background first,
  // as these do. Time and frame number are drawn afterwards, on top.
  pen.save()
  pen.scale(scale, scale)
  scenes[scene]()
  box('rgba(0, 0, 0, 0.55)', 10, 10, 150, 26)
  pen.fillStyle = '#fff'
  pen.font = '600 15px Face'
  pen.textBaseline = 'middle'
  const second = String(Math.floor(frame / fps)).padStart(2, '0')
  pen.fillText(`${second}초 · ${String(frame).padStart(3, '0')}번째`, 20, 24)
  pen.restore()

  // The number in binary, highest digit first.
  const side = 16 * scale
  // Drawn after the restore, in real pixels, hence the scaled side. Digit 0 shows bit 11: frame 5
  // is 000000000101, with squares 9 and 11 white. Twelve digits reach up to frame 4095.
  for (let digit = 0; digit < 12; digit++) box((frame >> (11 - digit)) & 1 ? '#fff' : '#000', digit * side, height - side, side, side)
}
