/** The states of a call with a companion: whose turn it is. */
export type AiChatState =
  /** The app listens, and the user has not said anything yet. */
  | 'idle'
  | 'userSpeak'
  /** What the user has said is on its way, or the companion thinks. */
  | 'botProcessing'
  | 'botSpeak'

/** A sound above this level is the user's voice, in dBFS. */
const LOUD = -30
/** A silence of this length means that the user has finished. */
export const PAUSE_MS = 1500
/**
 * How long the user may speak. Beside a road it is never quiet, and the companion would never get a word.
 */
const LONGEST_MS = 60_000
/**
 * How long a silent recording may grow before a new one begins. So recordings stay short, and a microphone that has
 * gone meanwhile is noticed.
 */
const FRESH_MS = 30_000

export interface Turn {
  readonly turn: AiChatState
  /** The turn's number, by which an answer to an earlier turn is known as too late. */
  readonly number: number
  /** When the turn began, by the clock of the events. */
  readonly since: number
  /** When the user has fallen silent; null while the user speaks. */
  readonly quietSince: number | null
  /** Whether the microphone could not be opened at the first try. */
  readonly isSecondTry: boolean
}

export type TurnEvent =
  /** How loud it is at the microphone, in dBFS. */
  | { readonly type: 'level'; readonly level: number }
  /** The companion's answer has come. */
  | { readonly type: 'reply'; readonly url: string }
  | { readonly type: 'interrupt' }
  /**
   * The companion's answer has ended, the user's words could not be sent or have got none for long, or their microphone
   * is lost. `number` is the turn to which this belongs.
   */
  | { readonly type: 'over'; readonly number: number }
  /** The microphone could not be opened for the turn with this number. */
  | { readonly type: 'noMicrophone'; readonly number: number }

/** What the call has to do now; null for nothing. Listening ends playing, and playing ends listening. */
export type TurnEffect = 'listen' | 'send' | 'hangUp' | { readonly play: string } | null

export const FIRST_TURN: Turn = {
  turn: 'idle',
  number: 0,
  since: 0,
  quietSince: null,
  isSecondTry: false,
}

/** Gives the turn that follows on an event, and what the call has to do for it. */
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
      if (now - since >= LONGEST_MS) return [next('botProcessing'), 'send']
      if (isLoud) return [{ ...before, quietSince: null }, null]
      if (quietSince === null) return [{ ...before, quietSince: now }, null]
      return now - quietSince >= PAUSE_MS ? [next('botProcessing'), 'send'] : stay
    }
  }
}
