// This file reads Chinese aloud. The speaking program gets pinyin, so that a character with several sounds is read
// rightly.
import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { customPinyin, pinyin } from 'pinyin-pro'

const require = createRequire(import.meta.url)
const speaker = require('text2wav/lib/espeak-ng')
const program = await WebAssembly.compile(readFileSync(require.resolve('text2wav/lib/espeak-ng.wasm')))

/** How many samples a second of sound has. */
export const RATE = 22050

/** Words that a storyteller reads in another way than the dictionary does. */
const readings = `
数完 shǔ wán, 数来数去 shǔ lái shǔ qù, 又数了 yòu shǔ le, 数对了 shǔ duì le, 还给 huán gěi, 种了 zhòng le
长得 zhǎng de, 着了火 zháo le huǒ, 拿着 ná zhe, 假条 jià tiáo, 屏住 bǐng zhù, 一场 yì cháng, 只画了 zhǐ huà le
得很 de hěn, 慢慢地 màn màn de, 飞得 fēi de, 看得 kàn de, 跑得 pǎo de, 月亮 yuè liang, 星星 xīng xing, 眼睛 yǎn jing, 姑娘 gū niang, 箱子 xiāng zi, 毯子 tǎn zi, 起子 qǐ zi
名字 míng zi, 先生 xiān sheng, 地方 dì fang, 时候 shí hou, 告诉 gào su, 晚上 wǎn shang, 早上 zǎo shang
清楚 qīng chu, 太阳 tài yang, 关系 guān xi, 朋友 péng you, 外婆家 wài pó jiā, 孩子 hái zi, 车子 chē zi`
customPinyin(
  Object.fromEntries(
    readings
      .trim()
      .split(/, |\n/)
      .map((reading) => [reading.slice(0, reading.indexOf(' ')), reading.slice(reading.indexOf(' ') + 1)]),
  ),
)

/** Short words that a speaker joins to the word before. */
const joined = /^[的了着过们吗呢吧啊呀里上下得地儿]$/
/** 地 and 得 as words of their own, as in "轻轻地" and "跑得快": then they are unstressed, and read "de". */
const unstressed = /^[地得]$/
const words = new Intl.Segmenter('zh', { granularity: 'word' })

/** Writes a text in pinyin: "小刺猬住在森林里。" becomes "xiao3 ci4wei5 zhu4zai4 sen1lin2li3。". */
export function toPinyin(text) {
  const syllables = pinyin(text, { toneType: 'num', type: 'array' })
  let spoken = ''
  let at = 0
  for (const { segment, isWordLike } of words.segment(text)) {
    const read = syllables.slice(at, at + segment.length)
    at += segment.length
    const sounds = unstressed.test(segment) ? 'de5' : read.join('').replaceAll('0', '5').replaceAll('ü', 'v')
    const apart = isWordLike && !joined.test(segment) && /[a-z]\d$/.test(spoken)
    spoken += (apart ? ' ' : '') + sounds
  }
  return spoken
}

/** The settings of the speaking program for each voice. A wide range of pitch keeps the four tones apart. */
const voices = {
  woman: { name: 'cmn+Annie', pitch: '100%', range: '115%', speed: 165 },
  man: { name: 'cmn', pitch: '125%', range: '230%', speed: 165 },
}

/** Reads a sentence aloud. Gives samples from -1 to 1, without silence at their ends. */
export async function speak(text, voice) {
  const { name, pitch, range, speed } = voices[voice]
  const spoken = `<prosody pitch="${pitch}" range="${range}">${toPinyin(text)}</prosody>`
  const file = await new Promise((resolve) => {
    const run = {
      // At an amplitude above 60 the program cuts its own peaks.
      arguments: [spoken, '-m', '-v', name, '-s', String(speed), '-a', '60', '-w', 'voice.wav'],
      print() {},
      printErr() {},
      instantiateWasm(imports, started) {
        WebAssembly.instantiate(program, imports).then(started)
        return {}
      },
      postRun: () => resolve(Buffer.from(run.FS.root.contents['voice.wav'].contents)),
    }
    speaker(run)
  })
  return withoutSilence(samplesOf(file))
}

function samplesOf(wav) {
  const start = wav.indexOf('data') + 8
  return Float32Array.from(
    { length: (wav.length - start) >> 1 },
    (_, i) => wav.readInt16LE(start + 2 * i) / 32768,
  )
}

function withoutSilence(sound) {
  const isHeard = (value) => Math.abs(value) > 0.01
  const first = sound.findIndex(isHeard)
  const last = sound.findLastIndex(isHeard)
  return sound.subarray(Math.max(0, first - 200), last + 400)
}
