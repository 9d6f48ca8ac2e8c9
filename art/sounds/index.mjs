// A phrase of notes in equal steps. Each note is [second, MIDI note, loudness].
const phrase = (start, notes, step, loudness = 1) =>
  notes.map((note, at) => [start + at * step, note, loudness])

export const sounds = {
  /** The ring of a call: two rising phrases and a rest, made to be repeated. */
  'assets/sounds/ring.mp3': {
    sound: {
      seconds: 4,
      instrument: 'bell',
      notes: [
        ...phrase(0, [67, 71, 74, 79], 0.15),
        ...phrase(0.75, [76, 74, 79], 0.15, 0.85),
        ...phrase(1.5, [67, 71, 74, 79], 0.15),
        ...phrase(2.25, [81, 79, 83], 0.15, 0.85),
        [0, 55, 0.5],
        [1.5, 52, 0.5],
      ],
    },
  },
  /** The sound at the end of a call. */
  'assets/sounds/finish.mp3': {
    sound: { seconds: 0.9, instrument: 'soft', notes: phrase(0, [76, 71, 64], 0.16) },
  },
  /** The sound of a new message. */
  'assets/sounds/message.mp3': {
    sound: { seconds: 0.7, instrument: 'wood', notes: phrase(0, [79, 84], 0.09) },
  },
}
