import { createRoot } from 'react-dom/client'

/** A page with a React button and nothing else: the least that any app made with React needs to start. */
createRoot(document.getElementById('root') as HTMLElement).render(<button type="button">同意</button>)
