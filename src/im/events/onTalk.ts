import type { Listening } from '~/platform/untilStopped'
import { eventBus } from './eventBus'

/**
 * Runs the function with a person's id at each message that the user has sent to them. Whether somebody who has only
 * written to the user still may be greeted is for the service to say.
 */
export function onTalk(run: (userId: number) => void, listening: Listening): void {
  eventBus.subscribe(
    'messageChanged',
    ({ target, change }) => {
      if (change.sentStatus === 'sent') run(Number(target.targetId))
    },
    listening,
  )
}
