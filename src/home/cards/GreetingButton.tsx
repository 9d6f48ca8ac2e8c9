import { isFemaleGender } from '~/core/gender'
import { usePage } from '~/navigation/usePage'
import { LottiePillButton } from '~/ui/controls/LottiePillButton'
import { useGuarded } from '~/ui/useGuarded'
import type { HomeListType } from '../lists/HomeListNotifier'
import { type HomeUserCard, isCompanion } from '../lists/HomeUserCard'
import { homeLists } from '../lists/homeLists'
import { strikeUpFromHomeCard } from '../strikeUp/strikeUpFromHomeCard'

/** Of the people not greeted yet, each so many waves. */
const WAVES_EACH = 6

const looks = {
  greet: { animation: 'assets/json/ani_eld_hello.json', color: 'var(--color-primary)', ground: '#FFEBF5' },
  chatMale: { animation: 'assets/json/ani_eld_hello_click_02.json', color: '#FF4DA6', ground: '#FFE6FB' },
  chatFemale: { animation: 'assets/json/ani_eld_hello_click_03.json', color: '#7F7FFE', ground: '#EBEBFF' },
}

/** Greets somebody once; from then on, and for AI companions, it opens the chat. */
export function GreetingButton({ card, type }: { card: HomeUserCard; type: HomeListType }) {
  const { signal } = usePage()
  const [greet, busy] = useGuarded(() => strikeUpFromHomeCard(card, signal))
  const chatted = card.chatUp === true || isCompanion(card)
  const look = !chatted ? looks.greet : isFemaleGender(card.sex) ? looks.chatFemale : looks.chatMale
  const justGreeted = chatted && card.justStruckUp === true
  return (
    <LottiePillButton
      {...look}
      label={chatted ? '私聊' : '搭讪'}
      playing={justGreeted || (!chatted && card.localIndex % WAVES_EACH === 0)}
      loop={!justGreeted}
      onComplete={() => justGreeted && homeLists[type]().clearJustStruckUp(card.userId)}
      busy={busy}
      onTap={() => void greet()}
    />
  )
}
