/** The first type that this browser's `MediaRecorder` can write, tried in order of how many devices play it. */
export function supportedAudioType(): string {
  return firstSupported(['audio/mp4;codecs=mp4a.40.2', 'audio/mp4', 'audio/webm;codecs=opus', 'audio/webm'])
}

export function supportedVideoType(): string {
  return firstSupported(['video/mp4;codecs=avc1.42E01E,mp4a.40.2', 'video/mp4', 'video/webm'])
}

function firstSupported(types: string[]): string {
  return types.find((type) => MediaRecorder.isTypeSupported(type)) ?? ''
}

export function extensionOf(type: string): string {
  if (type.startsWith('audio/mp4')) return 'm4a'
  if (type.startsWith('video/mp4')) return 'mp4'
  return type.includes('ogg') ? 'ogg' : 'webm'
}
