/** The value of a field: a number, or the bytes of a text, a file or a message inside the message. */
type FieldValue = number | Uint8Array

/** Calls `take` for each field of a protobuf message, in order. Fails when the message ends too early. */
export function readFields(bytes: Uint8Array, take: (number: number, value: FieldValue) => void): void {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  let at = 0
  const varint = () => {
    let value = 0
    for (let weight = 1; ; weight *= 128) {
      const byte = view.getUint8(at++)
      value += (byte & 127) * weight
      if (byte < 128) return value
    }
  }
  const skip = (length: number) => {
    at += length
    if (at > bytes.length) throw new RangeError('The message ends too early')
    return at - length
  }
  while (at < bytes.length) {
    const head = varint()
    const number = Math.floor(head / 8)
    const form = head % 8
    if (form === 0) take(number, varint())
    else if (form === 1) take(number, view.getFloat64(skip(8), true))
    else if (form === 5) take(number, view.getFloat32(skip(4), true))
    else if (form === 2) {
      const length = varint()
      const start = skip(length)
      take(number, bytes.subarray(start, start + length))
    } else throw new TypeError(`A field of the unknown form ${form}`)
  }
}

/** The first fields of a message that holds only numbers; missing fields are 0. */
export function readNumbers(bytes: Uint8Array, count: number): number[] {
  const numbers = new Array<number>(count).fill(0)
  readFields(bytes, (number, value) => {
    if (typeof value === 'number' && number <= count) numbers[number - 1] = value
  })
  return numbers
}
