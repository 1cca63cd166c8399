import { type CSSProperties, type ReactNode, useId } from 'react'
import { dotPath } from '../../charts/dots.ts'
import { fillTemplate } from '../../texts/templates.ts'
import { uiTexts } from '../../texts/ui-language.ts'
import { type DotRow, dotAt, meterDots, monthRow, runwayLength, smallRow } from './meter-dots.ts'
import type { HabitTone } from './tones.ts'

/** The months that the cash would last, a dot each, with a ring around the target. */
export function RunwayDots({ months, target }: { months: number; target: number }) {
  const total = runwayLength(months, target)
  const { x, y } = dotAt(monthRow, target - 1)
  return (
    <Dots
      row={monthRow}
      count={total}
      lit={months}
      label={fillTemplate(uiTexts.habits.runway.dotsLabel, { months, total, target })}
    >
      <circle className="goal" cx={x} cy={y} r={9} />
    </Dots>
  )
}

/** A measure's score as ten dots. The score stands beside it in figures. */
export function MeasureMeter({ score, tone }: { score: number | null; tone: HabitTone }) {
  return <Dots row={smallRow} count={10} lit={(score ?? 0) / 10} tone={tone} />
}

/** How much of a goal is put aside, as twenty dots. */
export function GoalMeter({ pct, tone }: { pct: number; tone: HabitTone }) {
  const label = fillTemplate(uiTexts.habits.goals.progressLabel, { pct: Math.round(pct) })
  return <Dots row={smallRow} count={20} lit={pct / 5} tone={tone} label={label} />
}

type DotsProps = {
  row: DotRow
  count: number
  /** How many are lit; the fraction lights the left part of a dot. */
  lit: number
  tone?: HabitTone
  /** What the drawing says; without it a screen reader passes it over. */
  label?: string
  children?: ReactNode
}

function Dots({ row, count, lit, tone, label, children }: DotsProps) {
  const id = useId()
  const { on, off, part } = meterDots(row, count, lit)
  return (
    <Meter width={count * row.pitch} height={row.height} radius={row.radius} tone={tone} label={label}>
      <path d={dotPath(off)} />
      <path className="on" d={dotPath(on)} />
      {part && (
        <>
          <clipPath id={id}>
            <rect x={part.x} width={part.width} height={row.height} />
          </clipPath>
          <path className="on" clipPath={`url(#${id})`} d={dotPath([part.dot])} />
        </>
      )}
      {children}
    </Meter>
  )
}

const scoreRow: DotRow = { radius: 4.2, pitch: 12, left: 5.2, middle: 5.2, height: 12 }
const dotsPerRow = 20

/** The score as a hundred dots, which appear one after the other. */
export function ScoreDots({ score, tone }: { score: number; tone: HabitTone }) {
  const label = fillTemplate(uiTexts.habits.score.dotsLabel, { score })
  return (
    <Meter width={240} height={60} radius={scoreRow.radius} tone={tone} label={label}>
      {Array.from({ length: 100 }, (_, index) => {
        const { x, y } = dotAt(scoreRow, index % dotsPerRow)
        const dot = { x, y: y + scoreRow.height * Math.floor(index / dotsPerRow) }
        return (
          <path
            key={dotPath([dot])}
            className={index < score ? 'inTurn on' : 'inTurn'}
            style={{ animationDelay: `${5 * index}ms` }}
            d={dotPath([dot])}
          />
        )
      })}
    </Meter>
  )
}

type MeterProps = Pick<DotsProps, 'tone' | 'label' | 'children'> & {
  width: number
  height: number
  radius: number
}

function Meter({ width, height, radius, tone = 'plain', label, children }: MeterProps) {
  return (
    <svg
      className={`meter ${tone}`}
      width={width}
      height={height}
      viewBox={`0 0 ${width} ${height}`}
      style={{ '--r': `${2 * radius}px` } as CSSProperties}
      role={label ? 'img' : undefined}
      aria-label={label}
      aria-hidden={!label}
    >
      {children}
    </svg>
  )
}
