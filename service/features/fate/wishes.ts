/** What a user can wish for in a partner: the parameter that carries the answer, the question, and the answers. */
export const questions = [
  { parameter: 'age', desc: 'TA的年龄', answers: ['18-24岁', '25-30岁', '31-36岁', '37岁以上', '都可以'] },
  { parameter: 'distance', desc: '和你的距离', answers: ['同城优先', '周边城市', '不限距离'] },
  { parameter: 'character', desc: 'TA的性格', answers: ['温柔体贴', '幽默开朗', '成熟稳重', '独立自信'] },
  { parameter: 'income', desc: 'TA的收入', answers: ['5千以上', '1万以上', '2万以上', '不看重'] },
  { parameter: 'goal', desc: '你想要的关系', answers: ['先做朋友', '认真恋爱', '奔着结婚'] },
] as const
