/*
 * Tests how logs travel: the client packs its log folder and uploads it, and the log of a match is
 * fetched into that folder. Send turns the upload with its two callbacks into a call that waits
 * and returns the error or null. The tests then open the archives kept by the session's log server
 * and check their names and contents. Other tests cover a server that is down, an aborted upload
 * and two uploads at once.
 */
using System.IO.Compression;
using System.Text;
using Engine.Hosting;
using Kestro.Logs;
using Pexa.Messages;
using Pexa.Meta.Network;
using Pexa.Meta.Operations;
using Pexa.Meta.Platform.Accounts;
using Pexa.Platform;

namespace Pexa.Meta.Tests;

public sealed class LogTransferTests
{
    [Fact]
    public void The_server_gets_an_archive_that_opens_and_stays_in_its_folder()
    {
        using var session = new Session();
        Directory.CreateDirectory(LogPathUtils.LogPath);
        // Stays open for writing throughout the upload, as a live log does, so the collector has
        // to read a file that another stream is writing.
        using var open = new FileStream(
            $"{LogPathUtils.LogPath}/run.log",
            FileMode.Create,
            FileAccess.Write,
            FileShare.Read
        );
        open.Write(new byte[200_000]);
        // The stream is not closed before the upload, so the bytes have to be flushed to be found
        // in the archive.
        open.Flush();

        Assert.Null(Send(session, "../../nhs"));

        var kept = Assert.Single(session.Servers.Logs.Archives);
        // Each character of "../../" became an underscore, six in all, so the prefix cannot lead
        // out of the folder.
        Assert.StartsWith("______nhs__", Path.GetFileName(kept));
        using var zip = ZipFile.OpenRead(kept);
        Assert.Equal(200_000, zip.GetEntry("gamedata/Logs/run.log")!.Length);
        Assert.Null(zip.GetEntry("gamedata/Configs/archive.bytes"));
    }

    [Fact]
    public void No_secret_stands_in_the_log_or_in_the_archive()
    {
        var written = new StringBuilder();
        var thread = Environment.CurrentManagedThreadId;
        // Attached before the session exists, so that the lines written during its login are
        // searched too.
        Log.Written += Note;
        try
        {
            using var session = new Session();
            var account = session.Servers.Accounts.TokenFor("Ann");
            session.Send(
                MSP.Request.LINK_ACCOUNT,
                new pexaDTO.LinkAccountRequest { PlayerId = session.Player.PlayerId, Token = account }
            );
            // Plants a known refresh token, which can then be searched for by its text.
            session
                .Get<QuorlIdRefreshTokenStorage>()
                .SetToken(new() { rtk = "refresh-me", refreshExpiresAt = long.MaxValue });
            Send(session, "fsl");

            var kept = session.Servers.Logs.Archives.Single();
            using var zip = ZipFile.OpenRead(kept);
            // Joins the archive's path, the log lines and the text of each entry, so that one
            // search covers them all.
            var all = string.Concat([
                kept,
                $"{written}",
                .. zip.Entries.Select(entry => new StreamReader(entry.Open()).ReadToEnd()),
            ]);
            var login = session.Get<IGuidContainer>().Guid;
            // The login has to appear as a fingerprint. This shows that the searched text does
            // mention it, so the absence of the plain value means something.
            Assert.Contains(Fingerprint.Of(login), all);
            Assert.All([login, account.Data, "refresh-me"], secret => Assert.DoesNotContain(secret, all));
            Assert.DoesNotContain(
                zip.Entries,
                entry => entry.FullName.Contains("key", StringComparison.OrdinalIgnoreCase)
            );
        }
        finally
        {
            Log.Written -= Note;
        }

        // The event is static and also carries lines from sessions of other tests, so only those
        // of this thread are kept.
        void Note(LogLine line)
        {
            if (Environment.CurrentManagedThreadId == thread)
                written.AppendLine(line.Message);
        }
    }

    [Fact]
    public void A_failed_upload_says_why_and_an_aborted_one_says_nothing()
    {
        using var session = new Session();
        session.Servers.Logs.IsDown = true;
        var heard = 0;
        // Disposed at once, which aborts the upload. Both callbacks raise the counter, so it
        // catches a success as well as an error.
        session.Get<IUserDataSender>().CollectAndSendUserData("a", () => heard++, _ => heard++).Dispose();

        // Runs before the counter is checked, which also gives the aborted upload time to report
        // something.
        Assert.Contains("503", Send(session, "b"));
        Assert.Equal(0, heard);
    }

    [Fact]
    public void A_second_upload_lets_the_first_finish()
    {
        using var session = new Session();
        var isFirstSent = false;
        session.Get<IUserDataSender>().CollectAndSendUserData("a", () => isFirstSent = true);

        Assert.Null(Send(session, "b"));

        session.Until(() => isFirstSent);
        Assert.Equal(2, session.Servers.Logs.Archives.Count());
    }

    /// <summary>
    /// Folders are dropped for either kind of slash, and each ".log" turns into ".zip", so
    /// "../../a.log.log" ends as "a.zip.zip".
    /// </summary>
    [Theory]
    [InlineData("x.log", "x.zip")]
    [InlineData("../../a.log.log", "a.zip.zip")]
    [InlineData(@"C:\up\b.log", "b.zip")]
    public void The_log_of_a_match_lands_in_the_log_folder_whatever_it_is_called(string logFile, string name)
    {
        using var session = new Session();
        // The match is opened with this player in it, and its id goes into the message below.
        var match = session.Servers.Meta.Matches.Open("solo", "training", [session.Player.PlayerId]);
        var path = Path.Combine(LogPathUtils.LogPath, name);

        // Not through the broker: it is one for the process, and would reach the sessions of other tests.
        var handler = session.Get<GetServerLogFileHandler>();
        handler.LoadSettings();
        handler.GetLogFileLink(new GetServerLogFileMessage("local", logFile, match.Id));
        session.Until(() => File.Exists(path));

        using var zip = ZipFile.OpenRead(path);
        Assert.Single(zip.Entries);
    }

    /// <returns>The error, if any.</returns>
    static string? Send(Session session, string prefix)
    {
        var isSent = false;
        string? error = null;
        session.Get<IUserDataSender>().CollectAndSendUserData(prefix, () => isSent = true, text => error = text);
        // Ends on either callback. A failure has to bring a text, since a null error would look
        // like no answer yet.
        session.Until(() => isSent || error != null);
        return error;
    }
}
