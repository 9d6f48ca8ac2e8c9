/** The states of a call with a companion: whose turn it is. */
export type AiChatState =
  /** The app listens, and the user has not said anything yet. */
  | 'idle'
  | 'userSpeak'
  /** What the user has said is on its way, or the companion thinks. */
  | 'botProcessing'
  | 'botSpeak'

/** dBFS: whatever is louder is the user's voice. */
const LOUD = -30
/** Silence of this length means that the user has finished. */
export const PAUSE_MS = 1500
/**
 * Silence is not kept: the recording begins anew, so that it stays short, and a microphone that has gone meanwhile is
 * noticed.
 */
const FRESH_MS = 30_000

export interface Turn {
  readonly turn: AiChatState
  /** What answers to an earlier turn comes too late. */
  readonly number: number
  /** When it began, by the clock of the events. */
  readonly since: number
  /** When the user has fallen silent; null while the user speaks. */
  readonly quietSince: number | null
  /** The microphone could not be opened the first time. */
  readonly isSecondTry: boolean
}

export type TurnEvent =
  /** How loud it is at the microphone, in dBFS. */
  | { readonly type: 'level'; readonly level: number }
  /** The companion's answer has come. */
  | { readonly type: 'reply'; readonly url: string }
  | { readonly type: 'interrupt' }
  /** What a turn has begun is over: the answer was heard, or what the user has said could not be sent. */
  | { readonly type: 'over'; readonly number: number }
  /** The microphone could not be opened for this turn. */
  | { readonly type: 'noMicrophone'; readonly number: number }

/** What has to be done now. Listening and playing end each other. */
export type TurnEffect = 'listen' | 'send' | 'hangUp' | { readonly play: string } | null

export const FIRST_TURN: Turn = {
  turn: 'idle',
  number: 0,
  since: 0,
  quietSince: null,
  isSecondTry: false,
}

/** The next turn of a call, and what it asks for. */
export function nextTurn(before: Turn, event: TurnEvent, now: number): readonly [Turn, TurnEffect] {
  const next = (turn: AiChatState): Turn => ({ ...FIRST_TURN, turn, number: before.number + 1, since: now })
  const { turn, number, since, quietSince, isSecondTry } = before
  const stay = [before, null] as const
  switch (event.type) {
    case 'reply':
      return [next('botSpeak'), { play: event.url }]
    case 'interrupt':
      return turn === 'botSpeak' ? [next('idle'), 'listen'] : stay
    case 'over':
      return event.number === number ? [next('idle'), 'listen'] : stay
    case 'noMicrophone':
      if (event.number !== number) return stay
      return isSecondTry ? [before, 'hangUp'] : [{ ...next('idle'), isSecondTry: true }, 'listen']
    case 'level': {
      const isLoud = event.level > LOUD
      if (turn === 'idle') {
        if (isLoud) return [next('userSpeak'), null]
        return now - since >= FRESH_MS ? [next('idle'), 'listen'] : stay
      }
      if (turn !== 'userSpeak') return stay
      if (isLoud) return [{ ...before, quietSince: null }, null]
      if (quietSince === null) return [{ ...before, quietSince: now }, null]
      return now - quietSince >= PAUSE_MS ? [next('botProcessing'), 'send'] : stay
    }
  }
}
