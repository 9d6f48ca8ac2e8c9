import { useEffect } from 'react'
import { teenagerModeState } from '~/core/appState'
import { go, pageStack } from '~/navigation/navigation'
import { useBack, usePage } from '~/navigation/usePage'
import { useWatch } from '~/ui/useWatch'
import { teenagerMode } from './TeenagerModeNotifier'
import { TeenagerModeStatusView } from './TeenagerModeStatusView'
import { TeenagerPasswordView } from './TeenagerPasswordView'

export default function TeenagerModePage() {
  const { signal, pop } = usePage()
  const { enabled, page } = useWatch(teenagerModeState)
  useBack(() => teenagerMode().stepBack() || enabled)
  // A user who opens the page again begins at its first step.
  useEffect(() => {
    const toStart = () => teenagerMode().showStep('teenagerPage')
    signal.addEventListener('abort', toStart, { once: true })
    return () => signal.removeEventListener('abort', toStart)
  }, [signal])

  if (page === 'teenagerPage')
    return (
      <TeenagerModeStatusView
        enabled={enabled}
        onBack={() => pop()}
        onOpen={() => teenagerMode().showStep('setPassword')}
        onClose={() => teenagerMode().showStep('enterPassword')}
      />
    )
  return (
    <TeenagerPasswordView
      key={page}
      step={page}
      onBack={() => teenagerMode().stepBack()}
      onUnlocked={() => (pageStack.pages.length > 1 ? pop() : go('/'))}
    />
  )
}
