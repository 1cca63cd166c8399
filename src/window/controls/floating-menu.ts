export type MenuRules = {
  /** Which edge of the button the menu keeps to. */
  align?: 'start' | 'end'
  /** With less room than this below the button, and more above, the menu opens upwards. */
  leastBelow?: number
}

type Box = { left: number; right: number; top: number; bottom: number }
type Size = { width: number; height: number }

type MenuPlace = { left: number; top: number; width: number; height: number; opensUpwards: boolean }

/** What a menu keeps free towards the window's edge, and towards its button. */
const edge = 8

/**
 * Where a menu opens: under its button, or above it where there is more room, and never beyond the window. `menu`
 * is its size while nothing holds it back.
 */
export function menuPlace(
  button: Box,
  menu: Size,
  view: Size,
  { align = 'start', leastBelow = 200 }: MenuRules = {},
): MenuPlace {
  const below = view.height - button.bottom - 2 * edge
  const above = button.top - 2 * edge
  const opensUpwards = below < leastBelow && above > below
  const height = Math.max(0, Math.min(menu.height, opensUpwards ? above : below))
  const width = Math.min(Math.max(menu.width, button.right - button.left), view.width - 2 * edge)
  const left = align === 'start' ? button.left : button.right - width
  return {
    left: Math.max(edge, Math.min(left, view.width - edge - width)),
    top: opensUpwards ? Math.max(edge, button.top - edge - height) : button.bottom + edge,
    width,
    height,
    opensUpwards,
  }
}
