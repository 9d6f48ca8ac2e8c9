import { useEffect } from 'react'
import { AsyncNotifier } from '~/core/AsyncNotifier'
import { isMaleGender } from '~/core/gender'
import { readStoredSex } from '~/core/KeyValueStore'
import { popupQueue } from '~/navigation/PopupQueue'
import { usePageShown } from '~/navigation/usePage'
import { usePageLoad } from '~/navigation/usePageLoad'
import { Button } from '~/ui/controls/Button'
import { NavBar } from '~/ui/controls/NavBar'
import { StatusView } from '~/ui/feedback/StatusView'
import { Asset } from '~/ui/pictures/Asset'
import { PageTopBackground } from '~/ui/pictures/PageTopBackground'
import { openRealNameAuth, openRealPeopleAuth } from '../public'
import css from './AuthCenterPage.module.css'
import { VerifyStatus } from './VerifyStatus'
import { verificationApi } from './verificationApi'

/** Shows whether the user has proved name and face, and leads to the checks. After a failed load both count as open. */
export default function AuthCenterPage() {
  const [{ phase, data }, status] = usePageLoad(
    (page) => new AsyncNotifier((signal) => verificationApi.requestRealInfo({}, { signal }), page),
    null,
  )
  usePageShown(() => void status.load())
  useEffect(() => popupQueue().verified.subscribe(() => void status.load()), [status])

  const { hasRealPeople, hasRealName } = data ?? VerifyStatus.missing
  const sex = isMaleGender((readStoredSex() ?? '').trim()) ? 'male' : 'female'
  return (
    <div className={css.page}>
      <PageTopBackground className={css.sky} />
      <NavBar clear title="认证中心" />
      {phase === 'idle' || phase === 'loading' ? (
        <StatusView kind="loading" message="加载中.." />
      ) : (
        // biome-ignore lint/a11y/noNoninteractiveTabindex: keys scroll it
        <main className={css.cards} tabIndex={0}>
          <VerifyCard
            title="真人认证"
            subtitle="专属认证，大幅提高曝光率！"
            picture={`icon_title_real_man_${sex}.png`}
            done={hasRealPeople}
            onTap={() => void openRealPeopleAuth()}
          />
          <VerifyCard
            title="实名认证"
            subtitle="认证享特权，解锁多个特权！"
            picture={`icon_title_real_name_${sex}.png`}
            done={hasRealName}
            onTap={() => void openRealNameAuth()}
          />
        </main>
      )}
    </div>
  )
}

interface CardProps {
  title: string
  subtitle: string
  picture: string
  done: boolean
  onTap: () => void
}

function VerifyCard({ title, subtitle, picture, done, onTap }: CardProps) {
  return (
    <section className={css.card}>
      <h2 className={css.title}>{title}</h2>
      <p className={css.subtitle}>{subtitle}</p>
      <Asset
        name={`assets/images/mine/${picture}`}
        className={css.picture}
        fallback={<span className={css.noPicture} />}
      />
      <Button wide disabled={done} className={done ? css.done : undefined} onClick={onTap}>
        {done ? '已认证' : '立即认证'}
      </Button>
    </section>
  )
}
