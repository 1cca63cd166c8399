/*
 * Draws a made-up month as a picture that can't be used: a dot chart over three category totals,
 * then two sample findings and a question field. The figures and days are constants; only the
 * texts and the way money is written follow the person's own setup. dotStack turns a day and a
 * count into one stack of the chart, and each amount is multiplied by the same scale before it is
 * formatted.
 */
import { ArrowUp } from 'lucide-react'
import type { CSSProperties } from 'react'
import './charts/chart.css'
import './chat/chat.css'
import { LeadFigure } from './controls/LeadFigure.tsx'
import { categoryLabel } from './texts/category-label.ts'
import { dayLabel } from './texts/dates.ts'
import { formatMoney, ledgerStyle } from './texts/money.ts'
import { fillTemplate } from './texts/templates.ts'
import { uiTexts } from './texts/ui-language.ts'

/**
 * These add up to 3574.21, less than the 4172.82 above them, so the list is only a part of the
 * month. The chart likewise has two colours that are not listed here.
 */
const categories = [
  { name: 'Other', amount: 2323.27, color: '#92400e' },
  { name: 'Food & Dining', amount: 1024.09, color: '#f97316' },
  { name: 'Shopping', amount: 226.85, color: '#ec4899' },
]

/** Day, dots, colour: a month in which someone lives. */
const spendingDays: [number, number, string][] = [
  [1, 2, '#92400e'],
  [2, 1, '#f97316'],
  [3, 8, '#92400e'],
  [4, 2, '#f97316'],
  [5, 1, '#ec4899'],
  [7, 3, '#f97316'],
  [8, 1, '#6366f1'],
  [9, 2, '#f97316'],
  [11, 2, '#a855f7'],
  [12, 1, '#f97316'],
  [14, 4, '#92400e'],
  [15, 2, '#ec4899'],
  [17, 1, '#f97316'],
  [18, 3, '#6366f1'],
  [20, 2, '#f97316'],
]

/**
 * Days 21 to 30, going on where spendingDays ends. The two must not share a day: these dots are
 * drawn later and would cover the lowest coloured one.
 */
const daysToCome = Array.from({ length: 10 }, (_, index) => 21 + index)

/** The application in small, as a still picture: a month of spending, and what is worth a look in it. */
export function FirstRunPreview() {
  const texts = uiTexts.common.app.firstRun
  // Money without cents is worth about as little as they are.
  const scale = ledgerStyle().decimals === 0 ? 100 : 1
  // Takes the unscaled figure: 105.09 is formatted as about 10509 where the style has no decimals.
  const money = (amount: number) => formatMoney(amount * scale, { cents: true })
  return (
    <div className="preview" inert>
      <div className="month">
        <p>
          <LeadFigure amount={4172.82 * scale} /> {texts.previewSpent}
        </p>
        <svg
          aria-hidden="true"
          className="chart"
          viewBox="0 0 560 124"
          style={{ '--k': 0.8, '--r': '7.6px' } as CSSProperties}
        >
          {spendingDays.map(([day, dots, color]) => (
            <path key={day} className="fill" stroke={color} d={dotStack(day, dots)} />
          ))}
          {daysToCome.map((day) => (
            <path key={day} className="fill" stroke="var(--chart-rule)" d={dotStack(day, 1)} />
          ))}
          {[1, 15, 30].map((day) => (
            <text key={day} x={18 * day} y={118} textAnchor="middle">
              {day}
            </text>
          ))}
        </svg>
        <ul>
          {categories.map(({ name, amount, color }) => (
            <li key={name}>
              <i className="dot" style={{ '--dot': color } as CSSProperties} />
              {categoryLabel(name)}
              <span className="figure">{money(amount)}</span>
            </li>
          ))}
        </ul>
      </div>
      <div className="said">
        <p>{texts.previewLede}</p>
        <div className="worthALook">
          <b>{fillTemplate(texts.previewRose, { merchant: texts.previewPower })}</b>
          <span>{fillTemplate(texts.previewRoseAmounts, { from: money(105.09), to: money(124.27) })}</span>
        </div>
        <div className="worthALook">
          <b>{fillTemplate(texts.previewBiggest, { merchant: texts.previewLandlord })}</b>
          <span>
            {fillTemplate(texts.previewBiggestAmount, {
              amount: formatMoney(2150 * scale),
              day: dayLabel('2026-09-02'),
            })}
          </span>
        </div>
        <p className="question field">
          <span>{texts.previewAsk}</span>
          <i className="send">
            <ArrowUp className="icon" />
          </i>
        </p>
      </div>
    </div>
  )
}

/** Dots of no length, one above the other: their round ends make them. */
function dotStack(day: number, dots: number): string {
  // Day 3 with 8 dots stands at x 54 and climbs from y 84 to y 7. A ninth would have its centre at
  // -4, above the view box.
  return Array.from({ length: dots }, (_, index) => `M${18 * day} ${84 - 11 * index}h0`).join('')
}
