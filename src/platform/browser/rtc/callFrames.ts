/** The service's frames in the channel of a call. */
export type ChannelFrame =
  | {
      readonly type: 'joined'
      readonly userId: number
      /** The id of the party's session; it stays the same when their line breaks and comes back. */
      readonly session: string
      /** Whether the receiver of this frame makes the offer for the connection. */
      readonly offers: boolean
      /** STUN and TURN servers, by which phones in different networks find a way to each other. */
      readonly servers?: readonly RTCIceServer[]
      readonly resident?: Resident
    }
  | { readonly type: 'left'; readonly userId: number }
  | { readonly type: 'pong' }

/** The frames that the two apps of a call send each other through the service. `link` names the connection. */
export type PeerFrame =
  | { readonly type: 'offer' | 'answer'; readonly link: string; readonly sdp: string }
  | { readonly type: 'address'; readonly link: string; readonly address: RTCIceCandidateInit | null }
  | { readonly type: 'camera'; readonly link: string; readonly on: boolean }

/** The frames that an app sends to the service itself. */
export type OwnFrame = { readonly type: 'leave' | 'ping' }

/**
 * A person who lives in the local service, played by the page that talks to them. Files are addresses or relative
 * paths.
 */
export interface Resident {
  /** The recorded lines, the greeting first. */
  readonly voice: readonly string[]
  /** The pitch of the voice, as a multiple of the recorded one. */
  readonly pitch: number
  /** The picture behind the person; null in a voice call. */
  readonly backdrop: string | null
  /** The pictures of the face: calm, with closed eyes, with the mouth half open, with the mouth open. */
  readonly faces: readonly string[]
}
