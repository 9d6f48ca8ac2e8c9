/** The names of the film and its cover at the service. */
export const loginFilm: { readonly video: string; readonly cover: string }
export function loginFilmPath(name: string): string
export function makeLoginFilm(): Promise<number>
