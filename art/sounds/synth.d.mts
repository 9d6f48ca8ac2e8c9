export interface Tune {
  seconds: number
  instrument: 'bell' | 'wood' | 'soft'
  /** [second, MIDI note, loudness] */
  notes: number[][]
  echo?: number
}
export function mp3(tune: Tune): Buffer
