/*
 * Draws bar, line and area charts as SVG content for a parent `svg`. One set of scales from
 * scalesOf places the grid, the zero line, the data and the labels, which is what keeps them
 * aligned. Later elements are painted over earlier ones, so the grid comes first and the data lies
 * above the zero line.
 */
import { barsOf, type CartesianData, type Scales, scalesOf, shownLabel } from './cartesian'
import { colorAt, plot } from './geometry'

const axisText = '#8B95A1'
/**
 * The baseline of the labels, and also the height about which they turn when there are more than
 * 8.
 */
const labelY = plot.bottom + 16

export function CartesianChart(data: CartesianData) {
  // 'bar' is the one type tested for bars: whatever else arrives, even an unknown or empty type,
  // is drawn as lines, and 'area' adds a filling.
  const { chartType, labels, series } = data
  const scales = scalesOf(data)
  const rule = (y: number, stroke: string) => <line x1={plot.left} x2={plot.right} y1={y} y2={y} stroke={stroke} />
  return (
    <>
      {scales.grid.map(({ y, text }, level) => (
        <g key={level}>
          {rule(y, '#EAEDF0')}
          <text x={plot.left - 8} y={y + 3} textAnchor="end" fill={axisText} className="font-mono">
            {text}
          </text>
        </g>
      ))}
      {rule(scales.y(0), '#C4CAD2')}
      {chartType === 'bar'
        ? barsOf(data, scales).map((bars, place) => (
            <g key={place} fill={colorAt(place)}>
              {bars.map((bar, index) => (
                <rect key={index} {...bar} rx={1} />
              ))}
            </g>
          ))
        : series.map(({ values }, place) => (
            <Line key={place} values={values} place={place} scales={scales} isArea={chartType === 'area'} />
          ))}
      {labels.map((label, index) => (
        <text
          key={index}
          x={scales.x(index)}
          y={labelY}
          textAnchor="middle"
          fill={axisText}
          transform={labels.length > 8 ? `rotate(35 ${scales.x(index)} ${labelY})` : undefined}
        >
          {shownLabel(label, labels.length)}
        </text>
      ))}
    </>
  )
}

function Line({ values, place, scales: { x, y }, isArea }: { values: number[]; place: number; scales: Scales; isArea: boolean }) {
  // Without values the area's corners would be asked for at index -1.
  if (values.length === 0) return null
  // The area reuses these points and closes them along the bottom of the plot, right corner first.
  // With a single value the line has no length, and the dot is what marks it.
  const points = values.map((value, index) => `${x(index)},${y(value)}`).join(' ')
  return (
    <g fill={colorAt(place)}>
      {isArea && <polygon points={`${points} ${x(values.length - 1)},${plot.bottom} ${x(0)},${plot.bottom}`} opacity={0.12} />}
      <polyline points={points} fill="none" stroke={colorAt(place)} strokeWidth={2} strokeLinejoin="round" />
      {values.map((value, index) => (
        <circle key={index} cx={x(index)} cy={y(value)} r={2.5} />
      ))}
    </g>
  )
}
