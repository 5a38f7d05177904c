import type { UnsentWork } from './unsent-work'

/** In ms. A tab that is busy or asleep for longer is not waited for. */
const ANSWER_TIME = 400

interface Tab {
  getAll(): UnsentWork[]
  send(): unknown
  /** Another tab was closed or loads anew. */
  onTabLeft(): unknown
}

type Call = 'send' | 'tell' | 'left' | UnsentWork[]

/** Lets the tabs of one browser ask each other what the server does not have yet. */
export class OtherTabs {
  private readonly channel = new BroadcastChannel('unsent-work')
  private answers: UnsentWork[] = []

  constructor(tab: Tab) {
    this.channel.onmessage = ({ data: call }: MessageEvent<Call>) => {
      if (Array.isArray(call)) return void this.answers.push(...call)
      if (call === 'left') return void tab.onTabLeft()
      if (call === 'send') tab.send()
      this.channel.postMessage(tab.getAll())
    }
    window.addEventListener('pagehide', () => this.channel.postMessage('left'))
  }

  /** Gives what the others hold; with "send" they also try to send it. */
  async ask(call: 'send' | 'tell') {
    this.answers = []
    this.channel.postMessage(call)
    await new Promise((resolve) => setTimeout(resolve, ANSWER_TIME))
    return this.answers
  }
}
