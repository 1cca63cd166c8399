/** Whether the view still follows after a scroll. At the very end a turn of the wheel moves nothing, and stops nothing. */
export function followsOn(isFollowing: boolean, { toEnd, moved }: { toEnd: number; moved: number }): boolean {
  if (toEnd < 40) return true
  return moved < 0 ? false : isFollowing
}
