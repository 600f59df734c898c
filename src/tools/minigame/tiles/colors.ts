/**
 * Holds the palette that the playing board and its thumbnail share, so that a change here reaches
 * both.
 */
export const boardColor = '#bbada0'
export const emptyCellColor = 'rgba(238,228,218,0.20)'

const darkText = '#776e65'
const lightText = '#f9f6f2'

const colors = new Map([
  [2, { background: '#eee4da', color: darkText }],
  [4, { background: '#ede0c8', color: darkText }],
  [8, { background: '#f2b179', color: lightText }],
  [16, { background: '#f59563', color: lightText }],
  [32, { background: '#f67c5f', color: lightText }],
  [64, { background: '#f65e3b', color: lightText }],
  [128, { background: '#edcf72', color: lightText }],
  [256, { background: '#edcc61', color: lightText }],
  [512, { background: '#edc850', color: lightText }],
  [1024, { background: '#edc53f', color: lightText }],
  [2048, { background: '#edc22e', color: lightText }],
])

/**
 * Tiles can outgrow the table: 4096 and above share one dark look. So would 0, which is why empty
 * cells take emptyCellColor instead.
 */
export const tileColors = (value: number) => colors.get(value) ?? { background: '#3c3a32', color: lightText }
