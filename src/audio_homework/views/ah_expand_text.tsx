import { ReadMoreText } from '../../common/text/read_more_text'
import './ah_expand_text.css'

/** An article in a grey box, folded to three lines unless `isExpand`. */
export function AHExpandText({ text, isExpand }: { text: string; isExpand: boolean }) {
  return (
    <ReadMoreText
      text={text || '此文章暂无内容'}
      className="ah-expand-text"
      startsExpanded={isExpand}
      expandLabel="展开更多"
    />
  )
}
