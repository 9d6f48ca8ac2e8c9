// This worker makes the files of the stories that it is sent. The last file to be written, the .json, shows that the
// others are complete.
import { renameSync, writeFileSync } from 'node:fs'
import { parentPort, threadId } from 'node:worker_threads'
import sharp from 'sharp'
import { covers } from './covers.mjs'
import { tellStory } from './tellStory.mjs'

// The speaking program is started for each line, and each time listens for failures of its process.
process.setMaxListeners(0)

/** Writes a file as a whole: another process may be reading or writing it too. */
function write(file, content) {
  const draft = `${file}.${process.pid}-${threadId}`
  writeFileSync(draft, content)
  renameSync(draft, file)
}

parentPort.on('message', async ({ story, file }) => {
  const { sound, ...told } = await tellStory(story)
  write(`${file}.mp3`, sound)
  const cover = sharp(Buffer.from(covers[story.id].svg)).resize(600, 600)
  write(`${file}.webp`, await cover.webp({ quality: 86 }).toBuffer())
  write(`${file}.json`, JSON.stringify(told))
  parentPort.postMessage('told')
})
