/** Whether the browser runs on a phone, which has a camera app that file inputs open, and a card with a number. */
export const isPhone = (): boolean =>
  /Android|iPhone|iPad|HarmonyOS/i.test(navigator.userAgent) && matchMedia('(pointer: coarse)').matches
