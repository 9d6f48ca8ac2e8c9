// Comes first: the store opens while the browser reads the rest of the code.
import './start/setUpPlatform'
import { createRoot } from 'react-dom/client'
import { postCaughtException } from '~/core/sdk/crashReport'
import { isNotOhosPlatform } from '~/platform/current'
import { App } from './App'
import { showStartFailure } from './start/showStartFailure'
import { startApp } from './start/startApp'

async function appMain(): Promise<void> {
  if (isNotOhosPlatform()) {
    window.addEventListener('error', ({ error, message }) => postCaughtException(error ?? message))
    window.addEventListener('unhandledrejection', ({ reason }) => postCaughtException(reason))
  }
  await startApp()
  createRoot(document.getElementById('root') as HTMLElement).render(<App />)
}

appMain().catch(showStartFailure)
