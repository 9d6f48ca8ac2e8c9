import type { Boxes } from '../../Platform'
import { randomId } from '../../randomId'

/** The device's id, which stays the same as long as the browser keeps the app's data. */
export async function deviceId(boxes: Boxes): Promise<string> {
  const box = await boxes.open('device')
  const kept = box.get('id')
  if (typeof kept === 'string') return kept
  const id = randomId()
  void box.put('id', id)
  return id
}
