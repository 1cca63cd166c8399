import { flagImage } from './flags.ts'

/** A country's flag, which says nothing by itself: what stands beside it names the country. */
export function Flag({ code, size = 20 }: { code: string; size?: number }) {
  const image = flagImage(code)
  if (!image) return null
  const height = Math.round((size * 3) / 4)
  return (
    <img className="flag" src={image} alt="" aria-hidden draggable={false} style={{ width: size, height }} />
  )
}
