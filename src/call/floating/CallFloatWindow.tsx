import { CallPicture } from '~/call/page/CallPicture'
import { usePeer } from '~/call/page/usePeer'
import { openPhoneCall } from '~/call/public'
import { callProvider } from '~/call/state/CallProvider'
import { FloatingWindow } from '~/ui/motion/FloatingWindow'
import { Asset } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { Icon } from '~/ui/pictures/Icon'
import { useWatch } from '~/ui/useWatch'
import css from './CallFloatWindow.module.css'

/** The call while its page is out of sight: a tap goes back to it. */
export function CallFloatWindow() {
  const isVideo = useWatch(callProvider, (call) => call.isVideo)
  const { headPic } = usePeer()
  return (
    <FloatingWindow
      label="通话中"
      width={isVideo ? 90 : 60}
      height={isVideo ? 160 : 60}
      margin={15}
      className={css.window}
    >
      {isVideo ? (
        <CallPicture side="remote" />
      ) : (
        <>
          <AvatarView url={headPic} size={60} radius={8} />
          <Asset
            name="assets/images/call/icon_voice_floating.png"
            className={css.sign}
            fallback={
              <span className={css.sign}>
                <Icon name="phone" size={24} />
              </span>
            }
          />
        </>
      )}
      <button type="button" className={css.open} aria-label="返回通话" onClick={() => openPhoneCall()} />
    </FloatingWindow>
  )
}
