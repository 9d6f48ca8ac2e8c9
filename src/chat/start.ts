import { cpTasks } from './state/CpTasks'

export function start(): void {
  // The tasks go on while their chats are closed.
  cpTasks()
}
