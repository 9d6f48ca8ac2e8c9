import { generate } from 'lean-qr'
import { toPngDataURL } from 'lean-qr/extras/node_export'

/** The text as a QR code: a PNG in a "data:" address. */
export const qrCode = (text: string): string => toPngDataURL(generate(text), { scale: 8, pad: 2 })
