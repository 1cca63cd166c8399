import { ArrowRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { Card } from '../../controls/Card.tsx'

type Props = { title: string; sub?: string; link?: string; onLink?: () => void; children?: ReactNode }

/** A section with a heading, and a way to where more of it is shown. */
export function AnalysisCard({ title, sub, link, onLink, children }: Props) {
  const button = link && (
    <button type="button" className="link" onClick={onLink}>
      {link}
      <ArrowRight className="icon" />
    </button>
  )
  return (
    <Card title={title} subtitle={sub} right={button}>
      {children}
    </Card>
  )
}
