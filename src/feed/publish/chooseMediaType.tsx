import { openSheet } from '~/ui/dialogs/openDialog'
import { Asset } from '~/ui/pictures/Asset'
import css from './chooseMediaType.module.css'

export type PublishMediaKind = 'video' | 'image'

const choices = [
  {
    kind: 'video',
    picture: 'assets/images/dynamic_publish/icon_video_publish.png',
    title: '视频',
    note: '发布视频会被更多人看到哦',
  },
  {
    kind: 'image',
    picture: 'assets/images/dynamic_publish/icon_img_publish.png',
    title: '图片',
    note: '图片越多越吸引人',
  },
] as const

/** Asks whether the post gets pictures or a film; undefined when the user closes the question. */
export function chooseMediaType(signal: AbortSignal): Promise<PublishMediaKind | undefined> {
  return openSheet<PublishMediaKind>(
    (close) => (
      <div className={css.panel}>
        {choices.map(({ kind, picture, title, note }) => (
          <button key={kind} type="button" className={css.row} onClick={() => close(kind)}>
            <Asset name={picture} width={44} height={44} />
            <span className={css.words}>
              {title}
              <small>{note}</small>
            </span>
          </button>
        ))}
        <button type="button" className={css.cancel} onClick={() => close()}>
          取消
        </button>
      </div>
    ),
    { label: '选择发布类型', signal },
  )
}
