import { perEdition } from '~/core/editions'
import { type LayerHandle, openLayer } from '~/ui/layers'
import css from './IncomingCall.module.css'
import { type IncomingCall, IncomingCallCard, NoloIncomingCallCard } from './IncomingCallCard'

interface Answers {
  readonly accept: () => void
  readonly refuse: () => void
}

const cardOfEdition = perEdition({ common: IncomingCallCard, nolo: NoloIncomingCallCard })

/**
 * Shows an incoming call over whatever is open, also over dialogs and loading signs. Only an answer or the returned
 * handle closes the card, which is gone before the answer runs. A card that can't be shown refuses the call.
 */
export function showIncomingCallInvitation({ accept, refuse, ...call }: IncomingCall & Answers): LayerHandle {
  const Card = cardOfEdition()
  const answer = (action: () => void) => () => {
    if (!layer.open) return
    layer.close()
    action()
  }
  const layer = openLayer(
    () => (
      <div className={css.barrier}>
        <div className={css.panel} role="alertdialog" aria-modal="true" aria-label={`${call.nickname}来电`}>
          <Card {...call} onAccept={answer(accept)} onRefuse={answer(refuse)} />
        </div>
      </div>
    ),
    { level: 'alarm', modal: true, onBack() {}, onFailed: answer(refuse) },
  )
  return layer
}
