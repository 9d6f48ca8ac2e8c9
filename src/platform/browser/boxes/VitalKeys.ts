import { webStorage } from '../webStorage'

/**
 * Remembers, outside the database, which vital values are stored in it, such as a login. Only because of them the app
 * waits for a slow database, however long it takes.
 */
export class VitalKeys {
  constructor(private readonly name: string) {}

  get areStored(): boolean {
    return this.#read().size > 0
  }

  note(key: string, isStored: boolean): void {
    const keys = this.#read()
    if (keys.has(key) === isStored) return
    if (isStored) keys.add(key)
    else keys.delete(key)
    try {
      webStorage('localStorage')?.setItem(this.name, [...keys].join(' '))
    } catch {
      // The storage is full, so the old note stays.
    }
  }

  #read(): Set<string> {
    const noted = webStorage('localStorage')?.getItem(this.name)
    return new Set(noted ? noted.split(' ') : [])
  }
}
