import { useLayoutEffect, useRef } from 'react'
import { isFemaleGender } from '~/core/gender'
import { usePage } from '~/navigation/usePage'
import { LottiePillButton } from '~/ui/controls/LottiePillButton'
import { useGuarded } from '~/ui/useGuarded'
import type { HomeListType } from '../lists/HomeListNotifier'
import { type HomeUserCard, isCompanion } from '../lists/HomeUserCard'
import { homeLists } from '../lists/homeLists'
import { strikeUpFromHomeCard } from '../strikeUp/strikeUpFromHomeCard'
import { cardLook } from './cardLook'

/** The hand waves on every sixth greeting button. */
const WAVES_EACH = 6

/**
 * For so long after a person has taken another's place, also because the list has begun anew and gone back to its top,
 * taps are ignored: they were meant for the other, and may cost coins.
 */
const REPLACED_MS = 500

interface Props {
  card: HomeUserCard
  type: HomeListType
}

/** Greets a person. Once they have been greeted, and for AI companions, it opens the chat. */
export function GreetingButton({ card, type }: Props) {
  const shown = useRef({ userId: 0, since: Number.NEGATIVE_INFINITY })
  useLayoutEffect(() => {
    const { userId, since } = shown.current
    if (card.userId === userId) return
    const isFirst = userId === 0 && !homeLists[type]().state.data?.beginnings
    shown.current = { userId: card.userId, since: isFirst ? since : performance.now() }
  }, [card.userId, type])
  const isMeant = () => performance.now() - shown.current.since >= REPLACED_MS
  // The key ties a greeting that is under way to its person; the next person in this place gets a new button.
  return <PersonsButton key={card.userId} card={card} type={type} isMeant={isMeant} />
}

function PersonsButton({ card, type, isMeant }: Props & { isMeant: () => boolean }) {
  const { signal } = usePage()
  const [greet, busy] = useGuarded(() => strikeUpFromHomeCard(card, signal))
  const chatted = card.greeted === true || isCompanion(card)
  const { greet: greeting, chatFemale, chatMale } = cardLook()
  const look = !chatted ? greeting : isFemaleGender(card.sex) ? chatFemale : chatMale
  const justGreeted = chatted && card.justStruckUp === true
  return (
    <LottiePillButton
      {...look}
      label={chatted ? '私聊' : '搭讪'}
      playing={justGreeted || (!chatted && card.localIndex % WAVES_EACH === 0)}
      loop={!justGreeted}
      onComplete={() => justGreeted && homeLists[type]().clearJustStruckUp(card.userId)}
      busy={busy}
      onTap={() => {
        if (isMeant()) void greet()
      }}
    />
  )
}
