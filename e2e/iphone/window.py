#!/usr/bin/python3
"""A window as wide as a phone, on the engine that iPhones have. WebDriver opens and drives it."""
import gi

gi.require_version('Gtk', '3.0')
gi.require_version('WebKit2', '4.1')
from gi.repository import Gtk, WebKit2


class Keyboard(WebKit2.InputMethodContext):
    """Composes the word that the page names, and leaves it unfinished."""

    word = ''

    def do_get_preedit(self):
        return self.word, [], len(self.word)

    def do_reset(self):
        self.word = ''

    def compose(self, _, result):
        self.word = result.get_js_value().to_string()
        self.emit('preedit-started')
        self.emit('preedit-changed')


context = WebKit2.WebContext.new_ephemeral()
context.set_automation_allowed(True)
view = WebKit2.WebView(web_context=context, is_controlled_by_automation=True)
keyboard = Keyboard()
view.set_input_method_context(keyboard)
messages = view.get_user_content_manager()
messages.connect('script-message-received::compose', keyboard.compose)
messages.register_script_message_handler('compose')


def started(_, session):
    session.connect('create-web-view', lambda *_: view)


context.connect('automation-started', started)
window = Gtk.Window(default_width=390, default_height=844)
window.add(view)
window.show_all()
Gtk.main()
