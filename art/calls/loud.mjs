/** Makes a voice as loud as all others. */
export function loud(sound) {
  let power = 0
  for (const value of sound) power += value * value
  const gain = 0.16 / Math.sqrt(power / sound.length)
  return sound.map((value) => Math.tanh(gain * value))
}
