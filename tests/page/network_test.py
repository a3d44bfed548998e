"""The page without a network, with a server that is late, and as its next version comes."""
import re
import shutil
import signal
import time

from browsers import Await
from page_case import PAGE, PLAYER, PageTest


class Network(PageTest):
    def test_it_plays_without_a_network(self):
        game = self.Start(self.Offer())
        game.UntilItNeedsNoNetwork()
        self.host.End()
        game.StartAgain()
        game.GoHome()

    def test_a_new_version_begins_with_the_next_start(self):
        old, new = (shutil.copytree(PAGE, self.folder / name) for name in ("old", "new"))
        script = next(new.glob("page-*.js"))
        name = re.sub("-.*", "-00000000.js", script.name)
        (new / name).write_text(script.read_text() + "var isNew = true;")
        for file in ("index.html", "service_worker.js"):
            (new / file).write_text((new / file).read_text().replace(script.name, name))
        offered = self.folder / "offered"
        offered.symlink_to(old)
        game = self.Start(self.Offer(offered))
        game.UntilItNeedsNoNetwork()

        offered.unlink()
        offered.symlink_to(new)
        game.StartAgain()  # the old one plays while the new one comes
        self.assertFalse(game.phone.Js("window.isNew"))
        Await(lambda: game.phone.Js("navigator.serviceWorker.getRegistration().then(kept => !!kept.waiting)"), 60, "a new version")
        self.assertTrue(game.Plays())
        game.StartAgain()
        self.assertTrue(game.phone.Js("window.isNew"))

    def test_a_late_or_missing_server_holds_nobody_up(self):
        game = self.Start(self.OfferWithServer(), save=PLAYER)
        game.UntilItNeedsNoNetwork()
        self.server.send_signal(signal.SIGSTOP)
        game.StartAgain()
        game.Press("btTapToPlay")
        game.Press("btSettings")
        game.Press("btLink")
        time.sleep(25)
        self.assertFalse(game.Shows("groupLinked"))
        self.server.send_signal(signal.SIGCONT)
        game.Until("groupLinked")
        self.EndServer(self.server)
        game.StartAgain()
        game.GoHome()
