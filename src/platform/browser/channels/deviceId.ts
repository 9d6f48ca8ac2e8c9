import type { Boxes } from '../../Platform'

/** 32 hexadecimal digits that stay the same as long as the browser keeps the app's data. */
export async function deviceId(boxes: Boxes): Promise<string> {
  const box = await boxes.open('device')
  const kept = box.get('id')
  if (typeof kept === 'string') return kept
  const bytes = crypto.getRandomValues(new Uint8Array(16))
  const id = [...bytes].map((byte) => byte.toString(16).padStart(2, '0')).join('')
  void box.put('id', id)
  return id
}
