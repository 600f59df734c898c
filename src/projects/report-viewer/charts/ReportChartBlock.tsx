/*
 * Frames a chart with its title, legend and caption, and chooses between PieChart and
 * CartesianChart. The series are normalised first, and both charts build on that. Colours go by
 * position in the charts and in the legend alike, which is what ties a name to its shape.
 */
import { LegendSquare } from '~/foundation/dashboard/charts/LegendSquare'
import type { BlockOf } from '../blocks/records'
import { Caption } from '../Caption'
import { CartesianChart } from './CartesianChart'
import { colorAt, normaliseSeries, reportChartHeight, reportChartWidth } from './geometry'
import { PieChart } from './PieChart'

export function ReportChartBlock({ chartType, labels, series: given, stacked, unit, title, caption }: BlockOf<'chart'>) {
  // Gives every series as many values as there are labels: with three labels, [4] becomes [4, 0,
  // 0].
  const series = normaliseSeries(given, labels)
  // A pie shows the first series alone, and its legend lists the labels, since there a colour
  // stands for a label and not for a series. Without a series it draws no slices.
  const isPie = chartType === 'pie' || chartType === 'donut'
  return (
    <figure className="flex flex-col gap-1.5">
      <Caption text={title} />
      <div className="rounded-8 border border-line bg-sheet p-3">
        <svg
          role="img"
          aria-label={title || 'chart'}
          viewBox={`0 0 ${reportChartWidth} ${reportChartHeight}`}
          fontSize={10}
          className="w-full"
        >
          {isPie ? (
            <PieChart values={series[0]?.values ?? []} isDonut={chartType === 'donut'} unit={unit} />
          ) : (
            <CartesianChart chartType={chartType} labels={labels} series={series} stacked={stacked} />
          )}
        </svg>
        {(isPie || series.length > 1) && <Legend names={isPie ? labels : series.map(({ name }) => name)} />}
      </div>
      <Caption text={caption} />
    </figure>
  )
}

/**
 * The names must come in the order in which the chart gives out its colours.
 */
function Legend({ names }: { names: string[] }) {
  return (
    <ul className="mt-2 flex flex-wrap gap-x-4 gap-y-1 text-small text-soft">
      {names.map((name, index) => (
        <li key={index} className="flex items-center gap-1.5">
          <LegendSquare color={colorAt(index)} />
          {name}
        </li>
      ))}
    </ul>
  )
}
