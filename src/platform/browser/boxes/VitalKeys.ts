import { webStorage } from '../webStorage'

/**
 * Remembers outside the database which values are stored in it that nobody may be taken to be without, such as a
 * login: only because of them a database that is late is waited for, however long it takes.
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
      // The storage is full: the database is then waited for as long as before.
    }
  }

  #read(): Set<string> {
    const noted = webStorage('localStorage')?.getItem(this.name)
    return new Set(noted ? noted.split(' ') : [])
  }
}
