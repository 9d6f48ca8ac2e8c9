// This file makes the sound of a story: the lines read aloud over quiet music, and the times of the subtitles.
import { encodeMp3, play } from '../sounds/synth.mjs'
import { RATE, speak } from './voice.mjs'

const INTRO = 1.6
const OUTRO = 3.5
/** How long the pause after a line is, in seconds, by the line's last sign. */
const pauseAfter = (line) => {
  const sign = line.replace(/[”’]+$/, '').at(-1)
  return '，、'.includes(sign) ? 0.22 : '：'.includes(sign) ? 0.3 : 0.5
}
const PARAGRAPH = 0.55
/** When the next subtitle comes within this time, a subtitle stays until then. */
const STAYS_MS = 1300

/** The notes of the music: bars of 4 seconds each, the lowest note first. */
const music = {
  night: [
    [48, 60, 64, 67],
    [45, 57, 60, 64],
    [41, 57, 60, 65],
    [43, 59, 62, 67],
  ],
  warm: [
    [41, 60, 65, 69],
    [48, 60, 64, 67],
    [46, 58, 62, 65],
    [48, 58, 60, 64],
  ],
  rain: [
    [45, 60, 64, 69],
    [41, 60, 65, 69],
    [48, 60, 64, 67],
    [43, 59, 62, 67],
  ],
  road: [
    [43, 59, 62, 67],
    [40, 59, 64, 67],
    [48, 60, 64, 67],
    [50, 57, 62, 66],
  ],
  dark: [
    [38, 50, 53, 57],
    [38, 50, 53, 58],
    [36, 48, 51, 55],
    [33, 45, 52, 57],
  ],
}
const BAR = 4

export async function tellStory({ lines, voice, music: mood }) {
  const parts = []
  let at = INTRO
  for (const line of lines.trim().split('\n')) {
    if (line === '') {
      at += PARAGRAPH
      continue
    }
    const sound = await speak(line, voice)
    parts.push({ line, start: at, end: at + sound.length / RATE, sound })
    at += sound.length / RATE + pauseAfter(line)
  }
  const seconds = at + OUTRO
  const sound = accompany(mood, seconds, at)
  for (const part of parts) addVoice(sound, part)
  const { length } = sound
  for (let i = 0; i < length; i++) sound[i] = Math.tanh(sound[i] * Math.min(1, (length - i) / (2.5 * RATE)))
  return {
    sound: encodeMp3(sound, 40, RATE),
    ms: Math.round(seconds * 1000),
    subtitle: parts.map(({ line, start, end }, i) => {
      const next = (parts[i + 1]?.start ?? seconds) * 1000
      const soon = next - end * 1000 < STAYS_MS
      return { play: Math.round(start * 1000), end: Math.round(soon ? next - 1 : end * 1000), subtitle: line }
    }),
  }
}

/** Plays the music's four bars again and again, more quietly while somebody speaks. */
function accompany(mood, seconds, lastWord) {
  const bars = music[mood]
  const notes = bars.flatMap((chord, bar) =>
    chord.map((note, i) => [bar * BAR + i * 0.5, note, i === 0 ? 0.8 : 0.5]),
  )
  const round = bars.length * BAR * RATE
  const tune = play({ seconds: bars.length * BAR + 8, instrument: 'pad', notes, attack: 0.12 }, RATE)
  const sound = new Float32Array(Math.ceil(seconds * RATE))
  for (let start = 0; start < sound.length; start += round) {
    const length = Math.min(tune.length, sound.length - start)
    for (let i = 0; i < length; i++) sound[start + i] += tune[i]
  }
  return sound.map((value, i) => {
    const apart = Math.max(INTRO - i / RATE, i / RATE - lastWord, 0)
    return value * (0.035 + 0.055 * Math.min(1, apart))
  })
}

/** The first echoes of a small room: their delay in seconds, and how loud they are. */
const room = [
  [0.019, 0.14],
  [0.031, 0.11],
  [0.047, 0.08],
  [0.067, 0.05],
]

/** Adds a spoken line to the sound. All lines get the same loudness, and what is sharp in the voice is softened. */
function addVoice(sound, { start, sound: voice }) {
  let power = 0
  for (const value of voice) power += value * value
  const gain = 0.13 / Math.sqrt(power / voice.length)
  const soft = new Float32Array(voice.length)
  let low = 0
  for (let i = 0; i < voice.length; i++) {
    low += 0.55 * (voice[i] - low)
    soft[i] = gain * (0.75 * low + 0.25 * voice[i])
  }
  for (const [delay, loudness] of [[0, 1], ...room]) {
    const first = Math.round((start + delay) * RATE)
    for (let i = 0; i < soft.length; i++) sound[first + i] += soft[i] * loudness
  }
}
