/** A bar filled from 0 to 100. */
export function Progress({ percent, label }: { percent: number; label: string }) {
  // The percent is used as given, unclamped, for both `aria-valuenow` and the width: 40 fills
  // `40%`. Callers keep it within range.
  return (
    <span
      className="progress"
      role="progressbar"
      aria-label={label}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={percent}
    >
      <span style={{ width: `${percent}%` }} />
    </span>
  )
}
