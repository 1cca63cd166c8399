type Layer = { place: number; onEscape: () => void }

/** What a key press tells, as far as layers ask. */
type LayerKey = {
  key: string
  repeat: boolean
  isComposing: boolean
  defaultPrevented: boolean
  preventDefault(): void
}

let places = 0
let layers: Layer[] = []

/** The place of a layer that opens now: above every other. */
export function nextPlace(): number {
  places += 1
  return places
}

/** Puts a layer on the list of open ones, and gives what takes it off. */
export function addLayer(place: number, onEscape: () => void): () => void {
  const layer = { place, onEscape }
  layers = [...layers, layer].sort((one, other) => one.place - other.place)
  return () => {
    layers = layers.filter((open) => open !== layer)
  }
}

/** Gives Escape to the layer opened last, unless a control has handled the press or the input method needs it. */
export function closeLastLayer(press: LayerKey): void {
  if (press.key !== 'Escape' || press.defaultPrevented || press.isComposing) return
  const last = layers.at(-1)
  if (!last) return
  press.preventDefault()
  // A key held down closes one layer, not all of them.
  if (!press.repeat) last.onEscape()
}
