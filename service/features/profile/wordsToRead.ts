/** Texts that users can read aloud for their voice sign. */
export const wordsToRead = [
  {
    title: '自我介绍',
    content:
      '嗨，我是新来的。\n平时喜欢做饭、散步，也喜欢听别人讲今天发生的小事。\n如果你也刚好有空，我们可以从一句你好开始。',
  },
  {
    title: '读一首诗',
    content: '床前明月光，疑是地上霜。\n举头望明月，低头思故乡。',
  },
  {
    title: '说说周末',
    content: '周末最想做的事，是睡到自然醒，\n去楼下吃一碗热汤面，\n再和喜欢的人，走一段不赶时间的路。',
  },
  {
    title: '唱一句歌',
    content: '唱一句你最近总在哼的歌，\n跑调也没关系，我们只听你的声音。',
  },
  {
    title: '绕口令',
    content: '四是四，十是十，\n十四是十四，四十是四十。\n谁能说得准，谁就来试试。',
  },
]
