import { useEffect, useState } from 'react'
import type { AsyncNotifier } from '~/core/AsyncNotifier'
import { type CloseDialog, openSheet } from '~/ui/dialogs/openDialog'
import { errorToMessage } from '~/ui/feedback/errors'
import { FailureText } from '~/ui/feedback/FailureText'
import { parseHexColor } from '~/ui/helpers/colors'
import { useGuarded } from '~/ui/useGuarded'
import { useWatch } from '~/ui/useWatch'
import type { ShareSheetResult } from '../../public'
import { type DynamicPoster, loadDynamicPoster, POSTER_EMPTY, POSTER_FAILED } from '../poster/dynamicPoster'
import { writePosterFile } from '../savePoster'
import { ShareApi, type SharePosterCommonInfo } from '../shareApi'
import css from './CommonShareSheet.module.css'
import { copyPassword } from './copyPassword'
import { DynamicPosterView } from './DynamicPosterView'
import { ShareLoadingView, ShareMessageView, ShareSheetFrame } from './ShareSheetFrame'
import { shareWays } from './shareWays'
import { sheetLoad } from './sheetLoad'
import { usePosterActions } from './usePosterActions'

export function showCommonShareSheet(
  relateId: string,
  shareKeyType: string,
  signal?: AbortSignal,
): Promise<ShareSheetResult | undefined> {
  return openSheet<ShareSheetResult>(
    (close, closed) => (
      <CommonShareSheet relateId={relateId} shareKeyType={shareKeyType} close={close} closed={closed} />
    ),
    { label: '分享', barrier: 'dark', signal },
  )
}

interface Sharing {
  readonly info: SharePosterCommonInfo
  /** The poster, which is loaded separately; null when the service has sent neither a picture nor an animation. */
  readonly poster: AsyncNotifier<DynamicPoster | null>
}

async function loadSharing(
  query: { shareKeyType: string; relateId: string },
  signal: AbortSignal,
  closed: AbortSignal,
): Promise<Sharing | null> {
  const info = await ShareApi.getCommonSharePoster(query, { signal })
  if (!info) return null
  const poster = sheetLoad((load) => loadDynamicPoster(info, load), '加载海报失败: ', closed)
  void poster.refresh()
  return { info, poster }
}

const NOT_READY = '海报生成中，请稍后再试'
const FAILED = '通用分享加载失败'
const NOTHING = '分享内容为空'

interface Props {
  relateId: string
  shareKeyType: string
  close: CloseDialog<ShareSheetResult>
  closed: AbortSignal
}

function CommonShareSheet({ relateId, shareKeyType, close, closed }: Props) {
  const [sharing] = useState(() =>
    sheetLoad(
      (signal) => loadSharing({ shareKeyType, relateId }, signal, closed),
      '加载通用分享海报失败: ',
      closed,
    ),
  )
  useEffect(() => void sharing.refresh(), [sharing])
  const { phase, data, error } = useWatch(sharing)
  const title = data?.info.posterTitle.trim()

  const actions = usePosterActions({
    poster() {
      if (phase === 'error') return errorToMessage(error, FAILED)
      if (phase !== 'data') return NOT_READY
      if (!data) return NOTHING
      const poster = data.poster.state
      if (poster.phase === 'error') return POSTER_FAILED
      return poster.phase === 'data' ? (poster.data ?? POSTER_EMPTY) : NOT_READY
    },
    thing: { shareKeyType, shareKeyId: relateId },
    title: data?.info.posterTitle ?? '分享海报',
    tag: 'common_share',
    close,
    closed,
  })
  const [copy] = useGuarded(() => copyPassword(data?.info.shareKeyCode.trim() ?? '', closed))
  const toPost = () =>
    actions.withPng(async (png) => {
      const { path } = writePosterFile(png, 'share_draft')
      close({ shared: true, publishDraft: { content: '你也来试试吧~', imagePaths: [path] } })
    })

  return (
    <ShareSheetFrame
      title={
        title && (
          <h2 className={css.title} style={{ color: titleColor(data?.info.posterTitleColor) }}>
            {title}
          </h2>
        )
      }
      actions={shareWays(data?.info.shareChannelConfig ?? [], { ...actions, toPost, copy })}
      isBusy={actions.isBusy}
      cancelText="取消"
      onCancel={() => close()}
    >
      {phase === 'error' ? (
        <ShareMessageView button="重试" onButton={() => sharing.refresh()}>
          <FailureText error={error} otherwise={FAILED} />
        </ShareMessageView>
      ) : phase !== 'data' ? (
        <ShareLoadingView />
      ) : data ? (
        <DynamicPosterView poster={data.poster} label={title || '分享海报'} />
      ) : (
        <ShareMessageView button="关闭" onButton={() => close()}>
          {NOTHING}
        </ShareMessageView>
      )}
    </ShareSheetFrame>
  )
}

const titleColor = (text = '') => parseHexColor(text.trim().replaceAll('#', '')) ?? 'var(--title)'
