import { Component, type ComponentChildren } from 'preact';
import { textOf } from './language';

const failed = {
  am: 'ይህ ክፍል ሊታይ አልቻለም።',
  en: 'This part could not be shown.',
  om: "Kutaan kun mul'achuu hin dandeenye.",
  ti: 'እዚ ክፋል ክርአ ኣይከኣለን።',
};

/** Stands in for a part of a screen that fails to draw; the rest of the app goes on. */
export class ErrorBoundary extends Component<{ children: ComponentChildren }, { failed: boolean }> {
  override state = { failed: false };
  override componentDidCatch(error: unknown) {
    this.setState({ failed: true });
    reportError(error); // reaches the handler that tells the server
  }
  override render() {
    return this.state.failed ? (
      <p style={{ padding: '24px', textAlign: 'center' }}>{textOf(failed)}</p>
    ) : (
      this.props.children
    );
  }
}
