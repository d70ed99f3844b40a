#!/usr/bin/python3
"""A window as wide as a phone, on the engine that iPhones have. WebDriver opens and drives it."""
import gi

gi.require_version('Gtk', '3.0')
gi.require_version('WebKit2', '4.1')
from gi.repository import Gtk, WebKit2

context = WebKit2.WebContext.new_ephemeral()
context.set_automation_allowed(True)
view = WebKit2.WebView(web_context=context, is_controlled_by_automation=True)


def started(_, session):
    session.connect('create-web-view', lambda *_: view)


context.connect('automation-started', started)
window = Gtk.Window(default_width=390, default_height=844)
window.add(view)
window.show_all()
Gtk.main()
