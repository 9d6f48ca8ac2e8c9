import { useEffect, useState } from 'react'
import { type CloseDialog, openSheet } from '~/ui/dialogs/openDialog'
import { errorToMessage } from '~/ui/feedback/errors'
import { FailureText } from '~/ui/feedback/FailureText'
import { useWatch } from '~/ui/useWatch'
import type { ShareSheetResult } from '../../public'
import { loadInvitePoster } from '../poster/invitePoster'
import { ShareApi } from '../shareApi'
import { type InvitePoster, InvitePosterRow } from './InvitePosterRow'
import { ShareLoadingView, ShareMessageView, ShareSheetFrame } from './ShareSheetFrame'
import { sheetLoad } from './sheetLoad'
import { usePosterActions } from './usePosterActions'

export function showInviteShareSheet(
  applyModule: string,
  shareKeyId: string | null,
  signal?: AbortSignal,
): Promise<ShareSheetResult | undefined> {
  return openSheet<ShareSheetResult>(
    (close, closed) => (
      <InviteShareSheet applyModule={applyModule} shareKeyId={shareKeyId} close={close} closed={closed} />
    ),
    { label: '分享海报', barrier: 'dark', signal },
  )
}

async function loadPosters(
  query: { applyModule: string; shareKeyId: string | null },
  signal: AbortSignal,
  closed: AbortSignal,
): Promise<readonly InvitePoster[]> {
  const { posterList } = await ShareApi.getSharePoster(query, { signal })
  return posterList.map((info) => {
    const picture = sheetLoad((load) => loadInvitePoster(info, load), '加载海报图片失败: ', closed)
    void picture.refresh()
    return { info, picture }
  })
}

const NOT_READY = '海报生成中，请稍后再试'
const FAILED = '分享海报加载失败'
const NONE = '暂无分享海报'

interface Props {
  applyModule: string
  shareKeyId: string | null
  close: CloseDialog<ShareSheetResult>
  closed: AbortSignal
}

function InviteShareSheet({ applyModule, shareKeyId, close, closed }: Props) {
  const [posters] = useState(() =>
    sheetLoad(
      (signal) => loadPosters({ applyModule, shareKeyId }, signal, closed),
      '加载邀友分享海报失败: ',
      closed,
    ),
  )
  useEffect(() => void posters.refresh(), [posters])
  const { phase, data, error } = useWatch(posters)
  const [front, setFront] = useState(0)

  const posterInFront = () => {
    if (phase === 'error') return errorToMessage(error, FAILED)
    if (phase !== 'data') return NOT_READY
    if (data.length === 0) return NONE
    const picture = data[front]?.picture.state
    return picture?.data ?? (picture?.phase === 'error' ? FAILED : NOT_READY)
  }
  const actions = usePosterActions({
    poster: posterInFront,
    thing: { shareKeyType: applyModule === 'Invite' ? 'InviteFriend' : applyModule, shareKeyId },
    title: '分享海报',
    tag: 'invite_share',
    close,
    closed,
  })

  return (
    <ShareSheetFrame
      actions={[
        { label: '微信好友', icon: 'wx', onTap: actions.toFriend },
        { label: '朋友圈', icon: 'pyq', onTap: actions.toMoments },
        { label: '保存图片', icon: 'save_image', onTap: actions.save },
      ]}
      isBusy={actions.isBusy}
      cancelText="取消分享"
      onCancel={() => close()}
    >
      {phase === 'error' ? (
        <ShareMessageView button="重试" onButton={() => posters.refresh()}>
          <FailureText error={error} otherwise={FAILED} />
        </ShareMessageView>
      ) : phase !== 'data' ? (
        <ShareLoadingView />
      ) : data.length === 0 ? (
        <ShareMessageView button="关闭" onButton={() => close()}>
          {NONE}
        </ShareMessageView>
      ) : (
        <InvitePosterRow posters={data} onFront={setFront} />
      )}
    </ShareSheetFrame>
  )
}
