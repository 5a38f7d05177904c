import type { UnsentWork } from './unsent-work'

/** In ms. A tab that is busy or asleep for longer is not waited for. */
const ANSWER_TIME = 400
/** In ms: one that has heard the call may have much to store. */
const LONGEST_ANSWER = 15_000

interface Tab {
  getAll(): UnsentWork[]
  getAllWithEntries(): UnsentWork[]
  send(): unknown
  keepOwn(): Promise<unknown>
  /** Another tab was closed or loads anew. */
  onTabLeft(): unknown
}

type Question = 'send' | 'tell' | 'keep'
type Call = Question | 'heard' | 'left' | UnsentWork[]

const pause = () => new Promise((resolve) => setTimeout(resolve, ANSWER_TIME))

/** Lets the tabs of one browser ask each other what the server does not have yet. */
export class OtherTabs {
  private readonly channel = new BroadcastChannel('unsent-work')
  private answers: UnsentWork[] = []
  /** So many tabs have heard a call and not answered yet. */
  private owed = 0

  constructor(tab: Tab) {
    this.channel.onmessage = async ({ data: call }: MessageEvent<Call>) => {
      if (call === 'heard') {
        this.owed += 1
        return
      }
      if (Array.isArray(call)) {
        this.owed -= 1
        this.answers.push(...call)
        return
      }
      if (call === 'left') return void tab.onTabLeft()
      this.channel.postMessage('heard')
      if (call === 'send') tab.send()
      if (call === 'keep') await tab.keepOwn()
      // Whose device it becomes is no matter of what is open: that stays with its page.
      this.channel.postMessage(call === 'keep' ? tab.getAll() : tab.getAllWithEntries())
    }
    window.addEventListener('pagehide', () => this.channel.postMessage('left'))
  }

  /** Gives what the others hold; they also try to send it, or have stored it. */
  async ask(question: Question) {
    this.answers = []
    this.owed = 0
    this.channel.postMessage(question)
    const end = Date.now() + LONGEST_ANSWER
    do await pause()
    while (this.owed > 0 && Date.now() < end)
    return this.answers
  }
}
