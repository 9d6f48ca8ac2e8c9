import { inCallProvider } from '~/core/appState'
import { moments } from '~/core/moments'
import { Button } from '~/ui/controls/Button'
import { NavBar } from '~/ui/controls/NavBar'
import { useWatch } from '~/ui/useWatch'

/**
 * The bar over a page that has failed or is still on its way. During a call it has a button that hangs up, since the
 * page may be the call's own, which has the only other one.
 */
export function SpareBar() {
  const isInCall = useWatch(inCallProvider)
  const hangUp = (
    <Button kind="text" action={moments.activitiesEnd.run}>
      挂断
    </Button>
  )
  return <NavBar actions={isInCall && hangUp} />
}
