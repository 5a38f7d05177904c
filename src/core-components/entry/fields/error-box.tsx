/** What is wrong with an input, read out when it appears. The second showing of a text has no id. */
export const ErrorBox = ({ id, text }: { id?: string; text: string | null }) =>
  text && (
    <span id={id} className="FormField__input_error" role={id && 'alert'}>
      {text}
    </span>
  )
