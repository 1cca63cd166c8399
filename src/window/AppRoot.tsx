import { Leaf, Lock } from 'lucide-react'
import { useEffect, useState } from 'react'
import type { AppState } from '../main/window-api.ts'
import './app-root.css'
import { mainRpc } from './main-rpc.ts'

/** The whole window: the ledger on its paper, and below it what the ledger holds. */
export function AppRoot() {
  const [state, setState] = useState<AppState | null>(null)
  const [failure, setFailure] = useState<string | null>(null)
  useEffect(() => {
    mainRpc.getState().then(setState, (error: Error) => setFailure(error.message))
  }, [])

  const rows = state?.ledger.transactions
  return (
    <main className="page">
      <div className="paper">
        <header className="brand">
          <Leaf className="icon" />
          Orvel
        </header>
        <section className="welcome">
          <h1>Your money, on your machine.</h1>
          <p>
            <Lock className="icon" />
            Nothing leaves this machine.
          </p>
        </section>
      </div>
      <footer className="statusBar">
        {failure ?? (state && `${rows} imported ${rows === 1 ? 'transaction' : 'transactions'}`)}
      </footer>
    </main>
  )
}
