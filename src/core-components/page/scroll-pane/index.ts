export { MeasuredChatView, type MeasuredChatViewProps } from './measured-chat-view'
