import { openChat } from '~/chat/public'
import { AsyncNotifier } from '~/core/AsyncNotifier'
import { moments } from '~/core/moments'
import { push } from '~/navigation/navigation'
import { usePage } from '~/navigation/usePage'
import { usePageLoad } from '~/navigation/usePageLoad'
import { NavBar } from '~/ui/controls/NavBar'
import { showToast } from '~/ui/feedback/toast'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useGuarded } from '~/ui/useGuarded'
import { useMoments } from '~/ui/useMoments'
import { showVipCenterSheet } from '~/wallet/public'
import { fateApi } from './fateApi'
import css from './MatchmakerPage.module.css'

/** Offers two ways to find a partner: the fate calculation, and a chat with a matchmaker. */
export default function MatchmakerPage() {
  const { signal } = usePage()
  const [{ data }, matchmaker] = usePageLoad(
    (page) => new AsyncNotifier((load) => fateApi.fetchMatchmakerInfo({}, { signal: load }), page),
    null,
  )
  // Members talk to the matchmaker, others are offered the membership.
  useMoments([moments.membershipChanged, moments.userBack], () => matchmaker.load())
  const [consult] = useGuarded(async () => {
    if (!data) return matchmaker.pull()
    if (data.vip) return openChat(String(data.matchmakerUserId))
    await showVipCenterSheet({ targetIndex: 'VipVisitor', type: 'MyVisitor' })
    if (!signal.aborted) await matchmaker.load()
  })
  return (
    <div className={css.page}>
      <Asset name="assets/images/marriage/bg_matchmaker.webp" className={css.ground} />
      <NavBar clear light title="红娘牵线" />
      <main className={css.cards}>
        <MatchmakerCard
          title="海量优质男女"
          picture="icon_matchmaker_2.webp"
          button="进入心动匹配"
          onTap={() => void push('/fate-calculate')}
        />
        {data?.matchmakerUserId !== 0 && (
          <MatchmakerCard
            title="红娘专属服务"
            picture="icon_matchmaker_3.webp"
            button="进入红娘1对1咨询"
            headPic={data?.matchmakerHeadPic}
            onTap={() => {
              if (!data) showToast('红娘信息加载中')
              void consult()
            }}
          />
        )}
      </main>
    </div>
  )
}

interface CardProps {
  title: string
  picture: string
  button: string
  headPic?: string
  onTap: () => void
}

function MatchmakerCard({ title, picture, button, headPic, onTap }: CardProps) {
  return (
    <section className={css.card}>
      <span className={css.head}>
        {headPic ? (
          <NetworkImageView url={headPic} width={56} height={56} radius="50%" />
        ) : (
          <Asset name="assets/images/marriage/icon_matchmaker_1.png" width={60} />
        )}
      </span>
      <h2 className={css.title}>{title}</h2>
      <Asset name={`assets/images/marriage/${picture}`} height={96} />
      <button type="button" className={css.button} onClick={onTap}>
        {button}
      </button>
    </section>
  )
}
