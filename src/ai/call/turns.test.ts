import { expect, test } from 'vitest'
import { FIRST_TURN, nextTurn, type Turn, type TurnEvent } from './turns'

const words: Readonly<Record<string, TurnEvent>> = {
  loud: { type: 'level', level: -12 },
  quiet: { type: 'level', level: -48 },
  // A sound of exactly this level still counts as quiet.
  edge: { type: 'level', level: -30 },
  reply: { type: 'reply', url: 'a.mp3' },
  tap: { type: 'interrupt' },
}

/**
 * Plays a script of "time event" steps, the time in ms; "over" and "noMicrophone" also name the turn to which they
 * belong. Gives each new turn and each order with its time: "1000 userSpeak, 2700 botProcessing send".
 */
function play(script: string): string {
  let turn: Turn = FIRST_TURN
  const seen: string[] = []
  for (const step of script.split(', ')) {
    const [at = '', name = '', number] = step.split(' ')
    const event = words[name] ?? { type: name as 'over' | 'noMicrophone', number: Number(number) }
    const [next, effect] = nextTurn(turn, event, Number(at))
    const order = effect && (typeof effect === 'string' ? effect : 'play')
    if (next.turn !== turn.turn || order) seen.push([at, next.turn, order].filter(Boolean).join(' '))
    turn = next
  }
  return seen.join(', ')
}

// Turns are numbered from 0 on: silence, the user speaks (1), the companion thinks (2), the companion answers (3) …
const SAID = '200 loud, 400 quiet, 1900 quiet'
const HEARD = '200 userSpeak, 1900 botProcessing send'

test.each([
  ['silence, and what is hardly louder', '200 quiet, 400 edge, 9000 quiet', ''],
  ['a sentence ends after a second and a half', SAID, HEARD],
  ['a moment less is not enough', '200 loud, 400 quiet, 1899 quiet', '200 userSpeak'],
  [
    'who goes on after a breath is not cut off',
    '200 loud, 400 quiet, 1800 loud, 2000 quiet, 3400 quiet',
    '200 userSpeak',
  ],
  [
    'a talk',
    `${SAID}, 3000 reply, 8000 over 3, 8200 loud`,
    `${HEARD}, 3000 botSpeak play, 8000 idle listen, 8200 userSpeak`,
  ],
  ['no answer comes for long', `${SAID}, 99000 quiet, 99200 loud`, HEARD],
  [
    'where it is never quiet, a minute is sent at a time',
    '200 loud, 30000 loud, 60000 quiet, 60199 loud, 60200 loud, 60400 loud',
    '200 userSpeak, 60200 botProcessing send',
  ],
  ['what the user has said could not be sent', `${SAID}, 2500 over 2`, `${HEARD}, 2500 idle listen`],
  [
    '… but an answer to something else has come before',
    `${SAID}, 2400 reply, 2500 over 2`,
    `${HEARD}, 2400 botSpeak play`,
  ],
  [
    'the user interrupts',
    `${SAID}, 3000 reply, 4000 tap, 4100 over 3`,
    `${HEARD}, 3000 botSpeak play, 4000 idle listen`,
  ],
  ['a tap when nobody speaks', '100 tap, 200 loud, 300 tap', '200 userSpeak'],
  [
    'a second answer takes the place of the first',
    `${SAID}, 3000 reply, 4000 reply, 4100 over 3, 9000 over 4`,
    `${HEARD}, 3000 botSpeak play, 4000 botSpeak play, 9000 idle listen`,
  ],
  [
    "a late answer falls into the user's words",
    '200 loud, 300 reply, 400 loud',
    '200 userSpeak, 300 botSpeak play',
  ],
  ['its own voice is not heard', '100 reply, 300 loud, 500 quiet, 2500 quiet', '100 botSpeak play'],
  [
    'a microphone that opens at the second try',
    '100 noMicrophone 0, 300 loud',
    '100 idle listen, 300 userSpeak',
  ],
  ['one that does not', '100 noMicrophone 0, 200 noMicrophone 1', '100 idle listen, 200 idle hangUp'],
  ['one that was no longer wanted', '100 reply, 200 noMicrophone 0', '100 botSpeak play'],
  [
    'each turn has two tries',
    '100 noMicrophone 0, 200 reply, 300 over 2, 400 noMicrophone 3',
    '100 idle listen, 200 botSpeak play, 300 idle listen, 400 idle listen',
  ],
  [
    'a long silence is recorded anew',
    '29999 quiet, 30000 quiet, 30200 quiet, 60000 quiet',
    '30000 idle listen, 60000 idle listen',
  ],
])('%s', (_what, script, expected) => expect(play(script)).toBe(expected))
