import { LoadingIndicatorView } from '../motion/LoadingIndicatorView'
import css from './LoadingLayer.module.css'

/** Covers the element in which it stands, usually a page, and keeps taps from it. */
export function LoadingLayer({ text = '请稍后...' }: { text?: string }) {
  return (
    <div className={css.veil} role="alert" aria-busy="true">
      <div className={css.box}>
        <LoadingIndicatorView kind="dialog" text={text} />
      </div>
    </div>
  )
}
