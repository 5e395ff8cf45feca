import { Reaction } from 'mobx';
import { Component, type ComponentChildren, type FunctionComponent } from 'preact';

const differ = (one: object, other: object) =>
  Object.keys(one).length !== Object.keys(other).length ||
  Object.entries(one).some(([name, value]) => !Object.is(value, other[name as never]));

/** A view that is drawn again when something changes that it has read, or one of its props, and not with each parent. */
export function observer<Props extends object>(view: (props: Props) => ComponentChildren): FunctionComponent<Props> {
  class Observer extends Component<Props> {
    private readonly reaction = new Reaction(view.name, () => this.forceUpdate());

    override shouldComponentUpdate(next: Props) {
      return differ(this.props, next);
    }
    override componentWillUnmount() {
      this.reaction.dispose();
    }
    override render() {
      let drawn: ComponentChildren;
      let failure: { error: unknown } | undefined; // the reaction would keep it from the page
      this.reaction.track(() => {
        try {
          drawn = view(this.props);
        } catch (error) {
          failure = { error };
        }
      });
      if (failure) throw failure.error;
      return drawn;
    }
  }
  return Observer as unknown as FunctionComponent<Props>;
}
