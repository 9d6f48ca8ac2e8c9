// `npm run pictures`: takes the README's pictures of the app anew, from the local service.
import { join } from 'node:path'
import sharp from 'sharp'
import { askForPrice } from '../e2e/callPhones'
import { logIn, Place } from '../e2e/Place'

const folder = join(import.meta.dirname, '../docs/pictures')
/** The width of the pictures in pixels. The README shows them half as wide, so that they are sharp on most screens. */
const WIDTH = 480
const USER = '13800000002'

const place = await Place.open()
const { world, url } = place.service
const user = world.personByPhone(USER)
// The friend comes from the end of the list: the people at its start are close friends already, and their chats show
// calendars and tasks.
const friend = [...world.people.values()].findLast(
  (person) =>
    person.kind === 'human' &&
    person.realPerson &&
    person.phone === null &&
    person.chatty &&
    world.isOnline(person) &&
    person.sex !== user?.sex,
)
if (!user || !friend) throw new Error('Nobody is there to be shown.')
world.ledger.add(user.id, '充值', { coins: 5000 })
const phone = await place.phone({ located: true })
await phone.addInitScript(showPortrait, `${url}cdn/${user.headPic}`)
const page = await place.start(phone)
await logIn(page, USER)
await page.getByRole('article').first().waitFor()
await take('people')

await page.goto(`${url}chat/${friend.id}`)
for (const text of ['你好呀，刚看了你的照片', '周末有空一起去看展吗？']) {
  await page.getByRole('textbox', { name: '消息' }).fill(text)
  await page.getByRole('button', { name: '发送', exact: true }).click()
  await page.waitForTimeout(8000)
}
await take('chat')

await (await askForPrice(place, page, friend.id)).click()
await page.getByText('00:08').waitFor()
await take('call')
await place.close()

async function take(name: string): Promise<void> {
  await page.waitForFunction(() =>
    [...document.images].every((image) => image.complete || image.loading === 'lazy'),
  )
  // New content on the page fades in, so the picture is taken after a while.
  await page.waitForTimeout(3000)
  const picture = sharp(await page.screenshot()).resize(WIDTH)
  await picture.webp({ quality: 80 }).toFile(join(folder, `${name}.webp`))
}

/** Runs in the page, and lets the camera see the user's portrait. */
function showPortrait(address: string): void {
  const { getUserMedia } = MediaDevices.prototype
  MediaDevices.prototype.getUserMedia = async function (wanted) {
    const stream = await getUserMedia.call(this, wanted)
    if (!wanted?.video) return stream
    const portrait = new Image()
    portrait.src = address
    await portrait.decode()
    const canvas = Object.assign(document.createElement('canvas'), { width: 480, height: 640 })
    setInterval(() => canvas.getContext('2d')?.drawImage(portrait, -80, 0, 640, 640), 100)
    return new MediaStream([...stream.getAudioTracks(), ...canvas.captureStream().getTracks()])
  }
}
