import { readFile } from 'node:fs/promises'
import { loginFilm, loginFilmPath, makeLoginFilm } from '../../../art/films/loginFilm.mjs'
import { maleHead } from '../../../art/pictures/common.mjs'
import { feature } from '../../feature'
import { madeOnce, svg } from '../../files'

const made = (name: string, type: string) =>
  madeOnce(type, async () => {
    await makeLoginFilm()
    return readFile(loginFilmPath(name))
  })

/** What the `nolo` edition shows from the service before anybody is logged in. */
export const nolo = feature({
  files: {
    [`cdn/config/app/${loginFilm.video}`]: made(loginFilm.video, 'video/mp4'),
    [`cdn/config/app/${loginFilm.cover}`]: made(loginFilm.cover, 'image/webp'),
    'cdn/config/app/default_head_male.png': () => svg(maleHead.svg),
  },
})
