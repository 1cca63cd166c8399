import { createRoot } from 'react-dom/client'
import { AppRoot } from './AppRoot.tsx'
import './look.css'

createRoot(document.getElementById('root')!).render(<AppRoot />)
