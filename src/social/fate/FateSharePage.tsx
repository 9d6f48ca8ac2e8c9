import { AsyncNotifier } from '~/core/AsyncNotifier'
import { openPublishTrend } from '~/feed/public'
import { capturePosterPng, type Poster } from '~/media/share/poster/Poster'
import { PosterView } from '~/media/share/poster/PosterView'
import { writePosterFile } from '~/media/share/savePoster'
import type { WeChatScene } from '~/media/share/shareToWeChat'
import { usePage } from '~/navigation/usePage'
import { usePageLoad } from '~/navigation/usePageLoad'
import { HiddenTitle } from '~/ui/controls/HiddenTitle'
import { Asset } from '~/ui/pictures/Asset'
import { useGuarded } from '~/ui/useGuarded'
import css from './FateSharePage.module.css'
import { saveFatePoster, shareFatePoster } from './fatePoster'
import { cropFatePoster, loadFateSharePoster } from './fateSharePoster'
import { FateLoaded } from './MarriagePageFrame'

/** The page where the user invites others to the fate calculation. */
export default function FateSharePage() {
  const { signal, pop } = usePage()
  const [state, holder] = usePageLoad((page) => new AsyncNotifier(loadFateSharePoster, page), null)
  const [run] = useGuarded(async (action: (poster: Poster) => Promise<unknown>) => {
    if (state.data) await action(state.data)
  })

  const share = (scene: WeChatScene) => async (poster: Poster) => {
    if (await shareFatePoster(poster, scene, signal)) pop()
  }
  const postIt = async (poster: Poster) => {
    const png = await capturePosterPng(cropFatePoster(poster))
    if (!png || signal.aborted) return
    const { path } = writePosterFile(png, 'fate_dynamic')
    pop()
    const draft = { content: '你也来试试姻缘测算吧，可准了~哈哈哈', imagePaths: [path] }
    void openPublishTrend({ draft })
  }
  const actions = [
    ['微信好友', 'wx', share('chat')],
    ['朋友圈', 'pyq', share('moments')],
    ['发动态', 'dynamic', postIt],
    ['保存图片', 'save_image', (poster: Poster) => saveFatePoster(poster, signal)],
  ] as const
  return (
    <div className={css.page}>
      <HiddenTitle name="分享姻缘测算" />
      <div className={css.poster}>
        <FateLoaded state={state} holder={holder}>
          {(poster) => <PosterView poster={poster} label="姻缘测算邀请海报" />}
        </FateLoaded>
      </div>
      <div className={css.panel}>
        <div className={css.ways}>
          {actions.map(([label, icon, action]) => (
            <button type="button" key={icon} onClick={() => void run(action)}>
              <Asset name={`assets/images/marriage/icon_share_${icon}.png`} width={44} height={44} />
              {label}
            </button>
          ))}
        </div>
        <button type="button" className={css.cancel} onClick={() => pop()}>
          取消分享
        </button>
      </div>
    </div>
  )
}
