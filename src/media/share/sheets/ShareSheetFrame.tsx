import type { ReactNode } from 'react'
import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import { Asset } from '~/ui/pictures/Asset'
import css from './ShareSheetFrame.module.css'

export interface ShareAction {
  readonly label: string
  /** The last part of the icon's file name. */
  readonly icon: string
  readonly onTap: () => unknown
}

interface Props {
  /** The poster, or a message in its place. */
  children: ReactNode
  title?: ReactNode
  actions: readonly ShareAction[]
  /** Whether the poster is being shared or saved, which disables the buttons. */
  isBusy: boolean
  cancelText: string
  onCancel: () => void
}

/** The frame of a share sheet: a poster, and below it the ways to share it. */
export function ShareSheetFrame({ children, title, actions, isBusy, cancelText, onCancel }: Props) {
  return (
    <>
      <div className={css.area}>{children}</div>
      <div className={css.panel}>
        {title}
        <div className={css.actions}>
          {actions.map(({ label, icon, onTap }, at) => (
            <button type="button" key={`${at} ${icon}`} disabled={isBusy} onClick={() => void onTap()}>
              <Asset name={`assets/images/web_share/common/icon_share_${icon}.png`} width={45} height={45} />
              {label}
            </button>
          ))}
        </div>
        <button type="button" className={css.cancel} disabled={isBusy} onClick={onCancel}>
          {cancelText}
        </button>
      </div>
    </>
  )
}

/** Shown while a poster is loading. */
export const ShareLoadingView = () => (
  <div className={css.message} role="status">
    <LoadingSpinner kind="page" color="var(--white)" />
    加载中..
  </div>
)

interface MessageProps {
  children: ReactNode
  button?: string
  onButton?: () => unknown
}

/** A message in place of a poster. */
export function ShareMessageView({ children, button, onButton }: MessageProps) {
  return (
    <div className={css.message}>
      <p>{children}</p>
      {button && (
        <button type="button" onClick={() => void onButton?.()}>
          {button}
        </button>
      )}
    </div>
  )
}
