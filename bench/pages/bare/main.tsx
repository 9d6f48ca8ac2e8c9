import { createRoot } from 'react-dom/client'

/** The least that a page made with React can do: what the app's start is measured against. */
createRoot(document.getElementById('root') as HTMLElement).render(<button type="button">同意</button>)
