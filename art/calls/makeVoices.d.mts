export const voiceFiles: Readonly<
  Record<'woman' | 'man', readonly { readonly line: string; readonly name: string }[]>
>
export function voicePath(name: string): string
export function makeVoices(): Promise<number>
