/**
 * The addresses of services that a browser uses where a phone has programs of its own. All begin with http or https.
 */
export interface ServiceAddresses {
  /** The address of the API; ends in "/". */
  readonly api: string
  /** The address of web pages; ends in "/". Below it pages of the local service play the phone's other apps. */
  readonly web: string
  /** The address for the WebSocket of messages. */
  readonly im: string
  /** The address for the WebSockets of calls. */
  readonly rtc: string
  /** The address that finds places around a position, or by a word. */
  readonly places: string
}
