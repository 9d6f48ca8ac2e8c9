import type { PeerFrame, Resident as Person } from '../callFrames'

export class Resident {
  static async enter(_person: Person, _say: (frame: PeerFrame) => void): Promise<Resident> {
    return new Resident()
  }
  take(_frame: PeerFrame): void {}
  leave(): void {}
}
