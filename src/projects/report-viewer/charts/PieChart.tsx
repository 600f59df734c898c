/*
 * Draws the slices that slicesOf has worked out, with their labels, and for a donut the sum in the
 * hole. That sum comes from positiveSum, as the shares do, so negative values count in neither.
 */
import { colorAt, formatChartNumber, positiveSum } from './geometry'
import { pieCentre, slicesOf } from './pie'

const darkText = '#191F28'

/**
 * `index` is the place among the given values, not among the drawn slices: for [0, 5] the one
 * slice takes the second colour, as its legend entry does.
 */
export function PieChart({ values, isDonut, unit }: { values: number[]; isDonut: boolean; unit: string }) {
  return (
    <g textAnchor="middle" className="font-mono">
      {slicesOf(values, isDonut).map(({ index, path, label }) => (
        <g key={index}>
          <path d={path} fill={colorAt(index)} stroke="#fff" strokeWidth={1.5} />
          {label && (
            // On a donut the figure is dark, as some of the slices are: a white edge keeps it legible.
            <text
              x={label.x}
              y={label.y}
              fill={isDonut ? darkText : '#fff'}
              stroke={isDonut ? '#fff' : undefined}
              strokeWidth={3}
              strokeLinejoin="round"
              paintOrder="stroke"
            >
              {label.text}
            </text>
          )}
        </g>
      ))}
      {isDonut && (
        <text x={pieCentre.x} y={pieCentre.y + 4} fontSize={14} fill={darkText}>
          {`${formatChartNumber(positiveSum(values))}${unit && ` ${unit}`}`}
        </text>
      )}
    </g>
  )
}
