import { flagImage } from './flags.ts'

/** A country's flag, which says nothing by itself: what stands beside it names the country. */
export function Flag({ code }: { code: string }) {
  const image = flagImage(code)
  return image && <img className="flag" src={image} alt="" aria-hidden draggable={false} />
}
