import type { BrowserLifecycle } from '../BrowserLifecycle'
import { extensionOf, supportedVideoType } from '../mediaTypes'

const BUTTON =
  'height:44px;padding:0 26px;border:0;border-radius:22px;font-size:1rem;background:#fff;color:#333'

/**
 * Opens a camera for computers, with its live picture, a button to take a photo and one to leave. Rejects without a
 * camera.
 */
export async function openCamera(
  lifecycle: BrowserLifecycle,
  kind: 'image' | 'video',
  facingMode: 'user' | 'environment',
  signal?: AbortSignal,
): Promise<{ name: string; blob: Blob } | null> {
  const stream = await navigator.mediaDevices.getUserMedia({
    video: { facingMode, width: { ideal: 1920 }, height: { ideal: 1080 } },
    audio: kind === 'video',
  })
  const dialog = document.createElement('dialog')
  dialog.style.cssText =
    'width:min(100vw,430px);max-width:none;height:100dvh;max-height:900px;margin:auto;padding:0;border:0;background:#000'
  const view = document.createElement('video')
  view.style.cssText = 'width:100%;height:100%;object-fit:contain'
  view.muted = true
  view.playsInline = true
  view.srcObject = stream
  const bar = document.createElement('div')
  bar.style.cssText =
    'position:absolute;inset:auto 0 32px;display:flex;justify-content:space-evenly;align-items:center'
  const leave = button('取消')
  const take = button(kind === 'image' ? '拍照' : '开始录制')
  bar.append(leave, take)
  dialog.append(view, bar)
  document.body.append(dialog)
  const uncover = lifecycle.cover(() => leave.click())
  dialog.showModal()
  try {
    return await new Promise((resolve, reject) => {
      let recording: MediaRecorder | null = null
      take.disabled = true
      view.play().then(() => {
        take.disabled = false
      }, reject)
      leave.onclick = () => resolve(null)
      dialog.oncancel = () => resolve(null)
      if (signal?.aborted) resolve(null)
      signal?.addEventListener('abort', () => resolve(null), { once: true })
      // The camera was pulled out, or taken away by the system.
      for (const track of stream.getTracks()) track.onended = () => resolve(null)
      take.onclick = () => {
        if (kind === 'image') photoOf(view).then(resolve, reject)
        else if (recording) recording.stop()
        else {
          recording = record(stream, resolve)
          take.textContent = '完成'
        }
      }
    })
  } finally {
    for (const track of stream.getTracks()) track.stop()
    dialog.remove()
    uncover()
  }
}

function button(text: string): HTMLButtonElement {
  const made = document.createElement('button')
  made.textContent = text
  made.style.cssText = BUTTON
  return made
}

function photoOf(view: HTMLVideoElement): Promise<{ name: string; blob: Blob }> {
  const canvas = document.createElement('canvas')
  canvas.width = view.videoWidth
  canvas.height = view.videoHeight
  canvas.getContext('2d')?.drawImage(view, 0, 0)
  return new Promise((resolve, reject) => {
    canvas.toBlob(
      (blob) => (blob ? resolve({ name: `photo_${Date.now()}.jpg`, blob }) : reject(new Error('No picture'))),
      'image/jpeg',
      0.92,
    )
  })
}

function record(
  stream: MediaStream,
  done: (taken: { name: string; blob: Blob } | null) => void,
): MediaRecorder {
  const type = supportedVideoType()
  const recorder = new MediaRecorder(stream, { mimeType: type })
  const chunks: Blob[] = []
  recorder.ondataavailable = ({ data }) => chunks.push(data)
  recorder.onstop = () => {
    const blob = new Blob(chunks, { type: type.split(';')[0] })
    done(blob.size ? { name: `video_${Date.now()}.${extensionOf(type)}`, blob } : null)
  }
  recorder.start()
  return recorder
}
