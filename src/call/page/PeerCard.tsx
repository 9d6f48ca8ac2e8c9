import { callProvider } from '~/call/state/CallProvider'
import { Asset } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { useWatch } from '~/ui/useWatch'
import css from './PeerCard.module.css'
import { usePeer } from './usePeer'

/** The person at the other end, and the state of the call until it is answered. */
export function PeerCard() {
  const { name, headPic, sex } = usePeer()
  const { phase, isVideo, isLoading } = useWatch(callProvider)
  // While a video call rings, the card stands at the side: the middle belongs to the user's own picture.
  const beside = isVideo && phase === 'calling'
  const status =
    phase === 'calling' ? '正在呼叫对方，等待接通' : phase === 'waiting' && isLoading ? '正在接听通话' : null
  return (
    <div className={css.card} data-beside={beside} data-video={isVideo}>
      <span className={css.portrait} data-ringing={status !== null}>
        <AvatarView url={headPic} size={90} radius={8} />
      </span>
      <div className={css.words}>
        <h1 className={css.name}>
          {name}
          {sex && !beside && (
            <span className={css.sex} data-sex={sex}>
              <Asset
                name={`assets/images/common/icon_${sex}_sel.png`}
                width={13}
                height={13}
                label={sex === 'male' ? '男' : '女'}
              />
            </span>
          )}
        </h1>
        {status && (
          <p className={css.status} role="status">
            {status}
            <span className={css.dots} aria-hidden="true">
              ...
            </span>
          </p>
        )}
      </div>
    </div>
  )
}
