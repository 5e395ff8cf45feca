/**
 * What the browser keeps running beside the app, also while it is closed. Each concern is a module of its own that adds
 * its listeners when it is loaded: they must all be there as soon as the worker has started.
 */
import './offline';
import './push';
