#!/usr/bin/python3
"""A window with nothing but a page, for WebKit's driver: webkit_phone.py --automation FOLDER WIDTH HEIGHT

WebKit's own test window is wider than a phone and forgets its data; this one keeps them in FOLDER. The driver knows no
touches: a page whose title becomes "touch start 100 200" gets a real one there."""
import ctypes
import sys

import gi

gi.require_version("Gtk", "3.0")
gi.require_version("WebKit2", "4.1")
from gi.repository import GLib, Gtk, WebKit2

KINDS = {"start": 37, "move": 38, "end": 39}  # as GDK counts its events


class TouchEvent(ctypes.Structure):  # Python's GDK can read these, but not make them
    _fields_ = [("type", ctypes.c_int), ("window", ctypes.c_void_p), ("isSentByHand", ctypes.c_int8),
                ("time", ctypes.c_uint32), ("x", ctypes.c_double), ("y", ctypes.c_double), ("axes", ctypes.c_void_p),
                ("state", ctypes.c_uint), ("finger", ctypes.c_void_p), ("isFirstFinger", ctypes.c_int),
                ("device", ctypes.c_void_p), ("xOnScreen", ctypes.c_double), ("yOnScreen", ctypes.c_double)]


gdk, gtk = ctypes.CDLL("libgdk-3.so.0"), ctypes.CDLL("libgtk-3.so.0")
gdk.gdk_event_new.restype = ctypes.c_void_p


def Pointer(object):
    return ctypes.c_void_p(hash(object))


def Touch(page, _):
    words = (page.get_title() or "").split()
    if len(words) != 4 or words[0] != "touch":
        return
    place = ctypes.c_void_p(gdk.gdk_event_new(KINDS[words[1]]))
    event = ctypes.cast(place, ctypes.POINTER(TouchEvent)).contents
    gdk.g_object_ref(Pointer(page.get_window()))
    event.window, event.time, event.finger = hash(page.get_window()), GLib.get_monotonic_time() // 1000 & 0xFFFFFFFF, 1
    event.x, event.y = event.xOnScreen, event.yOnScreen = float(words[2]), float(words[3])
    finger = Pointer(page.get_display().get_default_seat().get_pointer())
    gdk.gdk_event_set_device(place, finger)
    gdk.gdk_event_set_source_device(place, finger)
    gtk.gtk_widget_event(Pointer(page), place)


def OpenPage(_):
    page = WebKit2.WebView(web_context=context, is_controlled_by_automation=True,
                           settings=WebKit2.Settings(enable_write_console_messages_to_stdout=True))
    page.connect("notify::title", Touch)
    window = Gtk.Window(decorated=False, default_width=int(width), default_height=int(height))
    window.connect("destroy", Gtk.main_quit)
    window.add(page)
    window.show_all()
    page.grab_focus()
    return page


def Begin(_, session):
    about = WebKit2.ApplicationInfo()
    about.set_name("phone")
    session.set_application_info(about)
    session.connect("create-web-view", OpenPage)


folder, width, height = sys.argv[-3:]
context = WebKit2.WebContext(website_data_manager=WebKit2.WebsiteDataManager(
    base_data_directory=folder + "/data", base_cache_directory=folder + "/cache"))
context.set_automation_allowed(True)
context.connect("automation-started", Begin)
Gtk.main()
