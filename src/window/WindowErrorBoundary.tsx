import { Component, type CSSProperties, type ErrorInfo, type ReactNode } from 'react'
import { uiTexts } from './texts/ui-language.ts'

/** Draws the window, or, once any of it has failed to draw, a screen that says so and offers to load it again. */
export class WindowErrorBoundary extends Component<{ children: ReactNode }, { failed: boolean }> {
  state = { failed: false }

  static getDerivedStateFromError() {
    return { failed: true }
  }

  componentDidCatch(error: Error, { componentStack }: ErrorInfo) {
    console.error('the window failed to draw', error, componentStack)
  }

  render() {
    if (!this.state.failed) return this.props.children
    const { title, body, reload } = crashTexts()
    return (
      <div role="alert" style={crashScreenStyle}>
        <strong style={{ font: 'var(--type-page)' }}>{title}</strong>
        <p style={{ maxWidth: 420 }}>{body}</p>
        <button type="button" className="button primary" onClick={() => location.reload()}>
          {reload}
        </button>
      </div>
    )
  }
}

/** In the element itself, so that the screen stands even where a style sheet was what failed. */
const crashScreenStyle: CSSProperties = {
  position: 'fixed',
  inset: 0,
  display: 'flex',
  flexDirection: 'column',
  alignItems: 'center',
  justifyContent: 'center',
  gap: 12,
  padding: 24,
  textAlign: 'center',
  background: 'var(--paper)',
  color: 'var(--text)',
}

/** The table of texts may itself be what failed. */
function crashTexts() {
  try {
    const { title, body, reload } = uiTexts.common.crash
    return { title, body, reload }
  } catch {
    return {
      title: 'Something went wrong in this window.',
      body: 'Your data is safe. Reload the window to go on.',
      reload: 'Reload',
    }
  }
}
