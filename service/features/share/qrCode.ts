import { generate } from 'lean-qr'
import { toPngDataURL } from 'lean-qr/extras/node_export'

/** A PNG as a "data:" address. */
export const qrCode = (text: string): string => toPngDataURL(generate(text), { scale: 8, pad: 2 })
