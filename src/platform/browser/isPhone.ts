/** Phones bring a camera app of their own, which file inputs open, and a card with a number. */
export const isPhone = (): boolean =>
  /Android|iPhone|iPad|HarmonyOS/i.test(navigator.userAgent) && matchMedia('(pointer: coarse)').matches
