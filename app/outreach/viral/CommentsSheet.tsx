/*
 * Shows the comments of a viral post in a sheet, with a line to write another. `CommentsState`
 * holds the paged list and the line: a sent text is posted to the server, then the list is loaded
 * again, which also updates the count on the post that the caller passed in. The block draws from
 * this state and hands `added` to `LongList`, so that the list moves once a new comment is in it.
 */
import Comment from '~icons/ic/round-chat-bubble';
import { longestOf } from '../../../common/fields';
import { type Json, type JsonOf, toObjects, toText } from '../../../common/json';
import { commentFields, type ListedComment } from '../../../common/outreach/post';
import { apiPost } from '../../core/api';
import { navigator } from '../../core/navigator';
import { PagedList } from '../../core/PagedList';
import { block, type Page } from '../../core/page';
import { showFloatingSnack } from '../../core/snack';
import { staysUnsaved } from '../../core/staysUnsaved';
import type { ViralPost } from '../../home/viral';
import { Avatar } from '../../ui/Avatar';
import { Line, LineField } from '../../ui/Line';
import { Empty } from '../../ui/Loaded';
import { LongList } from '../../ui/LongList';
import look from '../../ui/look.module.css';
import css from './CommentsSheet.module.css';
import { viralText as text } from './viral.texts';

interface Props {
  post: ViralPost;
  sheet: Page<object, void>;
}

/** The newest first. */
const readComments = (data: unknown) =>
  toObjects(data).map(({ id, full_name = 'User', user_photo, content }: JsonOf<ListedComment>) => ({
    id: toText(id),
    name: toText(full_name),
    photo: toText(user_photo),
    content: toText(content),
  }));

export class CommentsState {
  readonly list: PagedList<ReturnType<typeof readComments>[number]>;
  readonly line = new Line((content, client_id) => this.addViralComment({ content, client_id }));
  /** Each brings the list back to its top, where the new one is. */
  added = 0;

  constructor(readonly page: Page<Props>) {
    this.list = new PagedList(page, `/v1/viral/comments.php?post_id=${page.props.post.id}`, readComments);
  }

  start() {
    const { sheet } = this.page.props;
    // Going back runs through this check, so that a typed comment is not lost unasked; spaces
    // alone do not count as one.
    sheet.beforeBack = () => staysUnsaved(sheet, this.line.text.trim() !== '', this.line.sending);
    return this.load();
  }

  async load() {
    // After a load that did not succeed, the post keeps the count it had.
    if (await this.list.load()) this.page.props.post.comments = this.list.total;
  }

  private async addViralComment(comment: Json) {
    // A refused request throws here, so neither the notice nor the reload follows, and the failure
    // reaches the line that sent the text.
    await apiPost('/v1/viral/comment.php', { post_id: Number(this.page.props.post.id), ...comment });
    showFloatingSnack(text('commentAdded'));
    // Not awaited: the comment is stored already, so the line need not wait for the list. `added`
    // goes up only after the load, since a jump to the top before it would show the list without
    // the new comment.
    void this.load().then(() => this.added++);
  }
}

const Comments = block(CommentsState, ({ state }) => {
  const { list, line } = state;
  return (
    <div class={`${look.tall} ${css.sheet}`}>
      {/* Not the field, whose keyboard would cover the comments. */}
      <h2 tabIndex={-1} autofocus>
        {text('comments')} {list.total > 0 && `· ${list.total}`}
      </h2>
      <LongList
        of={list.loading}
        retry={state.load}
        items={list.items}
        row={({ id, name, photo, content }) => (
          <div key={id} class={css.comment}>
            <Avatar name={name} photo={photo} size={36} />
            <p>
              <b>{name}</b>
              {content}
            </p>
          </div>
        )}
        empty={<Empty icon={<Comment />} title={text('noComments')} />}
        isWhole={list.isWhole}
        more={list.loadMore}
        chosenBy={String(state.added)}
      />
      <div class={css.write}>
        <LineField line={line} hint={text('writeComment')} maxLength={longestOf(commentFields.content)} />
      </div>
    </div>
  );
});

export const openComments = (post: ViralPost): Promise<void> =>
  navigator.open<void>('sheet', text('comments'), (_, sheet) => <Comments post={post} sheet={sheet} />);
