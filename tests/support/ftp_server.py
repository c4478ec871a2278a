"""An FTP server on loopback, for the tests of transfers and updates.

    ftp_server.py FOLDER [tls]

It serves FOLDER/files, prints its port, and ends with its input. The certificate is
FOLDER/certificate.pem. Every user has the password "s3cret pw"; his name tells the server's habit:

    ann          none
    empty        it lists nothing
    no-package   it lists no *.exe
    says-more    it lists a *.exe one byte larger than it is; says-less: one byte smaller
    breaks       it refuses to send a *.exe
    silent       it never answers when a *.exe is asked for
    slow         it sends and takes 20 KB in a second
    endless      its list never ends
    hostile      it lists files with names that lead elsewhere, too
    guest        nothing may be changed
"""
import logging, os, subprocess, sys, threading
from pyftpdlib import handlers
from pyftpdlib.authorizers import DummyAuthorizer
from pyftpdlib.filesystems import AbstractedFS
from pyftpdlib.servers import FTPServer

folder, *options = sys.argv[1:]
logging.basicConfig(level=logging.CRITICAL)


class Files(AbstractedFS):
    def format_list(self, basedir, listing, ignore_err=True):
        habit = self.cmd_channel.username
        line = lambda size, name: b"-rw-r--r-- 1 ann ann %d Jan 01 00:00 %s\r\n" % (size, name.encode())
        for name in listing:
            size = os.path.getsize(os.path.join(basedir, name))
            if name.endswith(".exe"):
                size += {"says-more": 1, "says-less": -1}.get(habit, 0)
            if habit != "empty" and not (habit == "no-package" and name.endswith(".exe")):
                yield line(size, name)
        while habit == "endless":
            yield line(1, "x" * 200) * 100
        if habit == "hostile":
            yield from (line(1, name) for name in ("../up.txt", "..\\up.txt", "c:x.txt", "NUL.txt"))


class Slowly(handlers.ThrottledDTPHandler):
    read_limit = write_limit = 20_000


class Encrypted(handlers.TLS_DTPHandler):
    def readable(self):  # libcurl shakes hands before it says what it wants
        return self._ssl_accepting or not self._initialized or super().readable()


class Handler(handlers.TLS_FTPHandler if "tls" in options else handlers.FTPHandler):
    authorizer = DummyAuthorizer()
    abstracted_fs = Files
    auth_failed_timeout = 0

    def on_login(self, name):
        if name == "slow":
            self.dtp_handler, self.use_sendfile = Slowly, False

    def ftp_RETR(self, path):
        if self.username == "breaks" and path.endswith(".exe"):
            self.respond("451 Not today.")
        elif self.username != "silent" or not path.endswith(".exe"):
            return super().ftp_RETR(path)


for user in "ann empty no-package says-more says-less breaks silent slow endless hostile guest".split():
    Handler.authorizer.add_user(user, "s3cret pw", folder + "/files", "elr" if user == "guest" else "elrdw")
if "tls" in options:
    Handler.certfile, Handler.keyfile = folder + "/certificate.pem", folder + "/key.pem"
    Handler.dtp_handler = Encrypted
    Handler.tls_control_required = Handler.tls_data_required = True
    subprocess.run("openssl req -x509 -newkey ec -pkeyopt ec_paramgen_curve:prime256v1 -nodes -days 2"
                   " -subj /CN=127.0.0.1 -addext subjectAltName=IP:127.0.0.1".split()
                   + ["-out", Handler.certfile, "-keyout", Handler.keyfile], check=True, capture_output=True)

server = FTPServer(("127.0.0.1", 0), Handler)
print(server.address[1], flush=True)
threading.Thread(target=server.serve_forever, daemon=True).start()
sys.stdin.read()
os._exit(0)
