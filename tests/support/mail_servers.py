"""An SMTP and a POP3 server on loopback, for the tests of mail. Their one user is ann, "s3cret pw".

    mail_servers.py FOLDER [login] [pop3-first] [starttls] [hangs-at-MAIL | -DATA | -QUIT] [thinks]

Prints both ports, then one line of JSON for each mail, as Python's own parser reads it; ends with its
input. The certificate is FOLDER/certificate.pem, made for 127.0.0.1.
"""
import asyncio, base64, email, email.policy, json, logging, ssl, subprocess, sys
from aiosmtpd.smtp import SMTP, AuthResult

folder, *habits = sys.argv[1:]
logging.disable()
has_fetched_mail = False


def certificate():
    files = folder + "/certificate.pem", folder + "/key.pem"
    subprocess.run("openssl req -x509 -newkey ec -pkeyopt ec_paramgen_curve:prime256v1 -nodes -days 2"
                   " -subj /CN=127.0.0.1 -addext subjectAltName=IP:127.0.0.1".split()
                   + ["-out", files[0], "-keyout", files[1]], check=True, capture_output=True)
    context = ssl.SSLContext(ssl.PROTOCOL_TLS_SERVER)
    context.load_cert_chain(*files)
    return context


tls = certificate() if "starttls" in habits else None


def check_login(server, session, envelope, mechanism, login):
    if (login.login, login.password) == (b"ann", b"s3cret pw"):
        return AuthResult(success=True)
    return AuthResult(success=False, handled=False, message="535 Wrong: " + login.password.decode())


async def hang_at(command):
    if "hangs-at-" + command in habits:
        await asyncio.sleep(3600)


class Mailbox:
    async def handle_MAIL(self, server, session, envelope, address, options):
        await hang_at("MAIL")
        envelope.mail_from = address
        return "250 OK"

    async def handle_QUIT(self, server, session, envelope):
        await hang_at("QUIT")
        return "221 Bye"

    async def handle_RCPT(self, server, session, envelope, address, options):
        if "pop3-first" in habits and not has_fetched_mail:
            return "554 Fetch your mail first"
        if address.startswith("nobody@"):
            return "550 Nobody of that name here"
        envelope.rcpt_tos.append(address)
        return "250 OK"

    async def handle_DATA(self, server, session, envelope):
        if "thinks" in habits:
            await asyncio.sleep(3)
        mail = email.message_from_bytes(envelope.content, policy=email.policy.default)
        print(json.dumps({
            "sender": envelope.mail_from,
            "recipients": ",".join(envelope.rcpt_tos),
            "head": {name: str(value) for name, value in mail.items()},
            "text": mail.get_body().get_content(),
            "files": {part.get_filename(): base64.b64encode(part.get_payload(decode=True)).decode()
                      for part in mail.iter_attachments()},
            "texts": [part.get_content() for part in mail.iter_attachments()
                      if part.get_content_type() == "text/plain"],
            "isEncrypted": session.ssl is not None,
            "isLoggedIn": bool(session.authenticated),
        }), flush=True)
        await hang_at("DATA")
        return "250 OK"


async def pop3(reader, writer):
    global has_fetched_mail
    writer.write(b"+OK\r\n")
    while line := (await reader.readline()).strip():
        if line == b"CAPA":
            writer.write(b"+OK\r\nUSER\r\n" + (b"STLS\r\n" if tls else b"") + b".\r\n")
        elif line in (b"USER ann", b"PASS s3cret pw", b"NOOP", b"STLS", b"QUIT"):
            has_fetched_mail |= line.startswith(b"PASS")
            writer.write(b"+OK\r\n")
        else:
            writer.write(b"-ERR not " + line + b"\r\n")
        if line == b"STLS":
            await writer.start_tls(tls)
    writer.close()


async def main():
    loop = asyncio.get_running_loop()
    smtp = lambda: SMTP(Mailbox(), hostname="here", authenticator=check_login, tls_context=tls,
                        auth_required="login" in habits, auth_require_tls=False)
    servers = await loop.create_server(smtp, "127.0.0.1", 0), await asyncio.start_server(pop3, "127.0.0.1", 0)
    print(*(server.sockets[0].getsockname()[1] for server in servers), flush=True)
    await loop.run_in_executor(None, sys.stdin.read)


asyncio.run(main())
