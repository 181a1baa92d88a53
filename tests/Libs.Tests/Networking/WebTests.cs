/*
 * Runs the web client against an HttpListener in the same process and checks how requests and
 * downloads end, resume and share files. The path of the address decides what Answer does: echo
 * the input, refuse, fail, stall after a part, or send Body. Answer runs on pool threads and
 * shares two things with the test: _ranges, filled under a lock, and _stalls, which tells that the
 * silence has begun. Run sends a request, moves frames until it ends and returns the ends as text;
 * a stall is shortened by one artificially long frame. The address check and the ring of chunks
 * are tested without the listener.
 */
using System.Net;
using Engine.Hosting;
using Engine.Rendering;
using Kestro.WebRequest;
using Newtonsoft.Json.Linq;
using Pexa.Servers;
using static Kestro.WebRequest.KestroWebHandler;
using Accessibility = Kestro.WebRequest.InternetAccessibilityChecker.InternetAccessibilityType;

namespace Kestro.Tests;

public sealed class WebTests : IDisposable
{
    /// <summary>
    /// A running pattern (0, 0, 1, 2, 3 and so on, cut to eight bits) instead of equal bytes, so
    /// that a piece lost or written twice shows in the comparison.
    /// </summary>
    static readonly byte[] Body = [.. Enumerable.Range(0, 300_000).Select(i => (byte)(i * 7 >> 3))];

    readonly Sandbox _box = new();
    readonly HttpListener _listener = new();
    readonly KestroWebHelper _web = new(new NoApplicationEvents());
    readonly string _url;
    /// <summary>
    /// The Range header of the requests in order of arrival, null where there was none.
    /// </summary>
    readonly List<string?> _ranges = [];
    /// <summary>
    /// Set by a pool thread and polled by the test's thread, hence volatile.
    /// </summary>
    volatile bool _stalls;

    /// <summary>Seconds without progress after which a download has failed. No frame of the test is that long by
    /// itself.</summary>
    const float LongestStall = 60;
    /// <summary>
    /// Bytes sent before the silence. It must be less than the length of Body, and a resumed
    /// download has to ask for the rest from here.
    /// </summary>
    const int Stalled = 100_000;

    public WebTests()
    {
        _url = $"http://127.0.0.1:{BalancerServer.FreePort()}/";
        _listener.Prefixes.Add(_url);
        _listener.Start();
        // Not awaited: the loop runs beside the test until the listener is closed.
        _ = Serve();
    }

    public void Dispose()
    {
        // The client ends before the server it talks to, and the folder with the downloaded files
        // goes last.
        _web.Dispose();
        _listener.Close();
        _box.Dispose();
    }

    async Task Serve()
    {
        while (_listener.IsListening)
        {
            HttpListenerContext context;
            try
            {
                context = await _listener.GetContextAsync();
            }
            catch (Exception)
            {
                // Closing the listener makes the pending wait throw, which is the normal way out
                // of the loop.
                return;
            }
            // Runs on its own, so the loop can take the next request at once.
            _ = Task.Run(() => Answer(context));
        }
    }

    void Answer(HttpListenerContext context)
    {
        var (request, answer) = (context.Request, context.Response);
        lock (_ranges)
            _ranges.Add(request.Headers["Range"]);
        var kind = request.Url!.AbsolutePath;
        // Cuts the number out of an open range: "bytes=100000-" without its first six characters
        // and the last one is 100000. For "/whole" the header is passed over, as by a server that
        // can't resume.
        var start = kind != "/whole" && request.Headers["Range"] is { } range ? int.Parse(range[6..^1]) : 0;
        if (start > 0)
        {
            answer.StatusCode = 206;
            // For a start of 100000 this reads "bytes 100000-299999/300000"; the end is the last
            // index, not the length.
            answer.Headers["Content-Range"] = $"bytes {start}-{Body.Length - 1}/{Body.Length}";
        }
        if (kind == "/error")
            answer.StatusCode = 500;
        if (kind is "/echo" or "/refused" or "/refused-and-stalls")
        {
            // Has to be set before the copying, since the status goes out ahead of the first bytes
            // of the content.
            if (kind != "/echo")
                answer.StatusCode = 400;
            request.InputStream.CopyTo(answer.OutputStream);
            // Without this the text could remain in the buffer of an answer that is never closed.
            answer.OutputStream.Flush();
            if (kind == "/refused-and-stalls")
                return; // and no more
            answer.Close();
            return;
        }
        // Promises all the remaining bytes even where a stall follows, so the client can tell that
        // the answer is incomplete.
        answer.ContentLength64 = Body.Length - start;
        try
        {
            // Only a request from the beginning stalls. One that resumes has a start above zero
            // and gets the rest.
            if (kind == "/stalls" && start == 0)
            {
                answer.OutputStream.Write(Body, 0, Stalled);
                answer.OutputStream.Flush();
                // Raised only after the flush, so Run does not count on bytes that have not been
                // sent.
                _stalls = true;
                return; // and no more
            }
            answer.OutputStream.Write(Body, start, Body.Length - start);
            answer.Close();
        }
        catch (Exception)
        {
            // The client has gone.
        }
    }

    /// <summary>
    /// Sends a request and returns how it ended: "True" or "False" for content held in memory,
    /// "moved" for a file, or the error type. Ends are appended to each other, so a second one
    /// shows as "TrueTrue". An aborted request that told nothing gives null.
    /// </summary>
    string? Run(Func<Action<KestroWebRequest>, Action<KestroWebRequest>, KestroWebRequest> send)
    {
        string? end = null;
        var aborted = false;
        var request = send(
            done =>
                end +=
                    done.WebHandler is KestroWebHandlerRequest ? $"{done.Bytes.AsSpan().SequenceEqual(Body)}" : "moved",
            failed => end += $"{failed.ErrorType}"
        );
        request.OnAbort += _ => aborted = true;
        // For a stall, waits until the sent part has arrived in full. Otherwise those bytes could
        // come after the long frame and count as progress.
        _box.Until(() => aborted || end != null || (_stalls && request.position == Stalled));
        // One frame of 61 seconds passes the limit of 60 without the test having to wait that
        // long.
        if (_stalls)
            _box.Host.RunFrame(LongestStall + 1);
        // Cleared for the next call, as a test may run a stalling request and then its
        // continuation.
        _stalls = false;
        _box.Until(() => aborted || end != null);
        return end;
    }

    /// <summary>
    /// The empty path gets Body as it is, "error" gets it under status 500, and "stalls" gets a
    /// third of it. As Run joins the ends, equality also proves that there was only one.
    /// </summary>
    [Theory]
    [InlineData("", "True")]
    [InlineData("error", "STATUS_CODE_ERROR")]
    [InlineData("stalls", "HANG_UP")]
    public void Requests_end_once(string path, string end) =>
        Assert.Equal(
            end,
            Run((done, failed) => _web.SendRequest(_url + path, done, failed, updateProgressIntervalSec: LongestStall))
        );

    [Theory]
    [InlineData("refused")]
    [InlineData("refused-and-stalls")]
    public void A_refusal_says_why(string path)
    {
        var text = "";
        // The server sends the form back as the content of a 400 answer. The failure must carry
        // that text, even where the answer is never closed.
        _web.SendRequest(_url + path, null, failed => text = failed.Text, form: new WebForm { { "why", "x" } });
        _box.Until(() => text != "");
        Assert.Equal("why=x", text);
    }

    /// <summary>The answer may arrive at any moment, also while a frame looks for it. So many are asked for.</summary>
    [Fact]
    public void The_length_comes_before_the_data()
    {
        for (var i = 0; i < 500; i++)
        {
            using var transfer = new WebTransfer(HttpMethod.Get, _url + "whole");
            var heard = new Order(new(default, new NoApplicationEvents()));
            transfer.Send(heard);
            // Pumps without a pause between rounds instead of once a frame, to meet the arrival of
            // the answer at as many moments as possible.
            while (!transfer.IsDone)
                transfer.Pump();
            Assert.Equal(Body.Length, heard.TotalAtFirstByte);
        }
    }

    sealed class Order(KestroWebRequest request) : KestroWebHandler(request)
    {
        public long? TotalAtFirstByte { get; private set; }

        protected override bool SetBytes(byte[] data, int length)
        {
            // Keeps the value seen with the first bytes; a length that becomes known later must
            // not cover up that it was missing.
            TotalAtFirstByte ??= Total;
            return true;
        }
    }

    [Fact]
    public void Where_no_frames_run_sending_returns_when_all_is_over()
    {
        var (text, texture, stats) = ("", default(Texture), new JObject());
        // A thread without frames: SendRequest and Send have to wait there until the request is
        // over, or the variables would still be empty after Join. The checks stand outside,
        // because a failed one on this thread would not be reported as the test's failure.
        var tool = new Thread(() =>
        {
            _web.SendRequest(
                _url + "echo",
                done => (text, stats) = (done.Text, done.GetWebDownloadStats("form")),
                form: new WebForm { { "name", "a b&c" }, { "version", 2 } }
            );
            Pictures.Save(_box.PathOf("red.png"), 1, 1, [255, 0, 0, 255]);
            var picture = new KestroWebRequest(default, new NoApplicationEvents());
            // The server echoes the picture of one red pixel, and asking for a size of 2 by 1 must
            // stretch it to two.
            picture.OnSuccessful += done => texture = done.GetTexture(2, 1);
            picture.Send(_url + "echo", File.ReadAllBytes(_box.PathOf("red.png")));
        });
        tool.Start();
        tool.Join();
        // The form is encoded on its way: the space becomes a plus and the ampersand %26, since a
        // bare one would begin a new field.
        Assert.Equal("name=a+b%26c&version=2", text);
        Assert.Equal((true, text.Length), ((bool)stats["success"]!, (int)stats["downloaded_bytes"]!));
        Assert.Equal([255, 0, 0, 255, 255, 0, 0, 255], texture!.Pixels!);
        // Only the last ending counts as the extension, so the dot inside the name stays.
        var uri = new KestroUri("https://quorl.example/files/level.one.zip");
        Assert.Equal(("level.one", "level.one.zip", ".zip"), (uri.FileName, uri.FileFullName, uri.FileExtension));
    }

    [Fact]
    public void Only_trusted_addresses_pass_the_check()
    {
        Assert.Equal(
            "CERTIFICATE_ERROR",
            Run((done, failed) => _web.SendRequest("https://example.com/x", done, failed, checkCert: true))
        );
        // The loopback address passes the check even without https. The request then fails for
        // another reason, as nothing is expected to listen on port 1.
        Assert.Equal(
            "STATUS_CODE_ERROR",
            Run((done, failed) => _web.SendRequest("http://127.0.0.1:1/", done, failed, checkCert: true))
        );
        // The check goes by the exact text: the host itself or a name below it passes, with or
        // without a port. Capitals in the scheme, a query right after the host, a user name, or
        // the host's name in another part of the address do not. The address is the assertion's
        // message, so a failure names its case.
        foreach (
            var (address, valid) in ((string, bool)[])
                [
                    ("https://a.b.quorl.example:443/x?y=1", true),
                    ("https://quorl.example", true),
                    ("HTTPS://quorl.example/", false),
                    ("https://quorl.example?x", false),
                    ("https://evil.example/quorl.example", false),
                    ("https://evil.example#.quorl.example/", false),
                    ("https://quorl.example/~", false),
                    ("https://x@quorl.example/", false),
                    ("http://127.0.0.1:80@evil.example/", false),
                    ("https://quorl.example/\n", false),
                ]
        )
            Assert.True(valid == CertificateValidator.IsHttpsUrlValid(address), address);
    }

    [Theory]
    [InlineData(false, "stalls")]
    [InlineData(true, "stalls")]
    [InlineData(true, "whole")]
    public void Downloads_go_on_where_they_broke_off(bool multiThread, string path)
    {
        var target = _box.PathOf("folder/archive.zip");
        string? Download(string address) =>
            Run(
                (done, failed) =>
                {
                    var settings = new WebDownloadSettings(
                        _url + address,
                        target,
                        done,
                        failed,
                        updateProgressIntervalSec: LongestStall
                    );
                    return multiThread ? _web.DownloadFileWithMultiThreading(settings) : _web.DownloadFile(settings);
                }
            );

        // The first attempt leaves 100000 bytes behind and must create the folder itself. In the
        // other case the leftovers are laid out by hand: 1000 bytes and a second file with the
        // address they came from.
        if (path == "stalls")
            Assert.Equal("HANG_UP", Download(path));
        else
        {
            Directory.CreateDirectory(_box.PathOf("folder"));
            File.WriteAllBytes(_box.PathOf("folder/archive_download.quorl"), Body[..1000]);
            File.WriteAllText(_box.PathOf("folder/archive_download.quorl_meta"), _url + path);
        }
        // The target appears only when the download is complete; until then the data lies under
        // another name.
        Assert.False(File.Exists(target));
        Assert.Equal("moved", Download(path));
        Assert.Equal(Body, File.ReadAllBytes(target));
        // For "whole" the client asks from 1000 on but gets everything from the start. The
        // comparison above therefore also shows that it began anew instead of adding 300000 bytes
        // to the 1000.
        Assert.Equal(path == "whole" ? "bytes=1000-" : "bytes=100000-", _ranges[^1]);
        Assert.False(File.Exists(_box.PathOf("folder/archive_download.quorl")));
    }

    [Fact]
    public void A_writer_that_gets_nothing_says_so()
    {
        // The server goes silent after its first part, so a writer that waits no longer than 20
        // milliseconds has to complain.
        var impatient = new KestroWebHandlerDownloadSettings { LongestWait = TimeSpan.FromMilliseconds(20) };
        var download = _web.DownloadFileWithMultiThreading(
            new(_url + "stalls", _box.PathOf("file.zip"), handlerDownloadSettings: impatient)
        );
        _box.Until(() => _box.Logged(LogLevel.Error).Any(line => line.Contains("waiting too long")));
        download.Abort();
        // Abort only asks for the end. The test waits for the handler to finish, so that it no
        // longer works on the file when the folder is removed.
        _box.Until(() => download.WebHandler!.IsDoneVolatile);
    }

    [Fact]
    public void An_old_answer_about_the_internet_is_given_once_more_while_a_new_one_is_fetched()
    {
        var checker = new InternetAccessibilityChecker(_url, 3600, _web);
        Assert.Equal(Accessibility.Unknown, checker.GetInternetAccessibility());
        checker.StartInternetAccessibilityCheck();
        _box.Until(() => checker.GetInternetAccessibility() == Accessibility.Available);

        checker.SetInternetCheckerUrl(_url + "error");
        // With a negative age limit even a fresh answer counts as old.
        checker.SetInvalidateLastInternetCheckTime(-1);
        // Still gives the old answer, and this very call starts the next check, as nothing else
        // here asks for one.
        Assert.Equal(Accessibility.Available, checker.GetInternetAccessibility());
        // Back to an hour before the new answer arrives, or that one would be old at once as well.
        checker.SetInvalidateLastInternetCheckTime(3600);
        _box.Until(() => checker.GetInternetAccessibility() == Accessibility.NotAvailable);
        Assert.Equal(Accessibility.NotAvailable, checker.GetComplexInternetAccessibility());

        // An address that is not trusted is answered before the call returns; the next check must still be possible.
        checker.Clear();
        checker.SetInternetCheckerUrl("https://example.com/");
        checker.StartInternetAccessibilityCheck();
        Assert.Equal(Accessibility.NotAvailable, checker.GetInternetAccessibility());
        checker.SetInternetCheckerUrl(_url);
        checker.StartInternetAccessibilityCheck();
        _box.Until(() => checker.GetInternetAccessibility() == Accessibility.Available);
    }

    [Fact]
    public void A_second_download_does_not_touch_the_file_of_the_first()
    {
        var ends = new List<string>();
        var first = Download("stalls");
        // Has the same target as the first, which is still running, and so fails within the call:
        // no frame runs before the check below.
        Download("other");
        Assert.Equal(["other FILE_LOCKED"], ends);
        // The refused download must not have written its own address here, as resuming relies on
        // it.
        Assert.Equal(_url + "stalls", File.ReadAllText(_box.PathOf("archive_download.quorl_meta")));
        first.Abort();
        // The abort has freed the file. It called neither callback, so the next entry in ends
        // belongs to this download.
        Download("third");
        _box.Until(() => ends.Count > 1);
        Assert.Equal("third", ends[1]);

        KestroWebDownload Download(string address) =>
            _web.DownloadFileWithMultiThreading(
                new(
                    _url + address,
                    _box.PathOf("archive.zip"),
                    _ => ends.Add(address),
                    failed => ends.Add($"{address} {failed.ErrorType}")
                )
            );
    }

    [Fact]
    public void Chunks_leave_the_ring_as_they_came()
    {
        var ring = new ByteBufferQueue(64, 4);
        // A fixed seed, so a failure can be repeated.
        var random = new Random(3);
        var sent = new List<byte>();
        var received = new List<byte>();
        for (var i = 0; i < 3000; i++)
        {
            // Adds and takes at random, so that the ring runs empty, wraps around and grows in
            // many different positions. Chunks have 1 to 29 bytes, as the upper bound is excluded.
            if (random.Next(2) == 0)
            {
                var chunk = new byte[random.Next(1, 30)];
                random.NextBytes(chunk);
                ring.Enqueue(chunk);
                sent.AddRange(chunk);
            }
            else if (ring.Count > 0)
                received.AddRange(ring.Dequeue());
        }
        while (ring.Count > 0)
            received.AddRange(ring.Dequeue());
        Assert.Equal(sent, received);
        // Some 1500 chunks of 15 bytes on average pass through, over 20000 bytes. A ring that did
        // not use its space again would end far above 4000.
        Assert.InRange(ring.Capacity, 64, 4000);
    }
}
