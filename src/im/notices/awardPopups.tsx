import { handleTouchAction } from '~/navigation/handleTouchAction'
import { popupQueue } from '~/navigation/PopupQueue'
import { Button } from '~/ui/controls/Button'
import { CloseBelow } from '~/ui/dialogs/CloseBelow'
import { openDialog } from '~/ui/dialogs/openDialog'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { AwardDetail, AwardDetailList, CommonImgPopMsgBean } from '../events/noticeEvents'
import css from './awardPopups.module.css'

type Award = Pick<AwardDetail, 'awardPic' | 'awardName' | 'awardCount'>
type AwardNotice = Pick<
  AwardDetailList,
  'title' | 'tips' | 'touchName' | 'touchType' | 'touchValue' | 'noText'
>

/** Queues a popup that shows what the user has been given. */
export function queueAwards(notice: AwardNotice, awards: readonly Award[]): void {
  popupQueue().enqueue({
    order: 5,
    async show(signal) {
      const tapped = await openDialog<boolean>(
        (close) => (
          <section className={css.card}>
            <h2>{notice.title || '恭喜获得'}</h2>
            <ul className={css.awards}>
              {awards.map(({ awardPic, awardName, awardCount }, index) => (
                <li key={index}>
                  {awardPic && <NetworkImageView url={awardPic} width={72} height={72} fit="contain" />}
                  <span>{[awardName, awardCount && `×${awardCount}`].filter(Boolean).join(' ')}</span>
                </li>
              ))}
            </ul>
            {notice.tips && <p>{notice.tips}</p>}
            <Button onClick={() => close(true)}>{notice.touchName || '开心收下'}</Button>
            {notice.noText && (
              <Button kind="text" onClick={() => close()}>
                {notice.noText}
              </Button>
            )}
          </section>
        ),
        { label: notice.title || '恭喜获得', signal, outlivesPage: true },
      )
      if (tapped) void handleTouchAction(notice.touchType, notice.touchValue)
    },
  })
}

/** Queues a popup with a picture; a tap on the picture starts its action. */
export function queuePicture({ pic, touchType, touchValue }: CommonImgPopMsgBean): void {
  if (!pic) return
  popupQueue().enqueue({
    order: 4,
    async show(signal) {
      const tapped = await openDialog<boolean>(
        (close) => (
          <div className={css.poster}>
            <button type="button" className={css.picture} onClick={() => close(true)} aria-label="查看详情">
              <NetworkImageView url={pic} width={300} height={400} fit="contain" />
            </button>
            <CloseBelow onClose={() => close()} />
          </div>
        ),
        { label: '活动', signal, outlivesPage: true },
      )
      if (tapped) void handleTouchAction(touchType, touchValue)
    },
  })
}
