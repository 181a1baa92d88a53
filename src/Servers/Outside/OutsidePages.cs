using System.Collections.Concurrent;
using System.Collections.Specialized;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Engine.Hosting;

namespace Pexa.Servers;

/// <summary>A request for a page.</summary>
/// <param name="Rest">The part of the path after the page's name.</param>
public sealed record PageRequest(
    string Method,
    string Rest,
    NameValueCollection Query,
    NameValueCollection Headers,
    byte[] Body
);

/// <summary>The answer to a request for a page.</summary>
/// <param name="Location">The address to which the browser is redirected; null for none.</param>
public sealed record PageAnswer(byte[] Body, string ContentType, int Status = 200, string? Location = null)
{
    public static readonly PageAnswer NotFound = Page("Nothing here", "This page does not exist, or no longer.") with
    {
        Status = 404,
    };

    /// <summary>Creates a page in the game's colours. If a button is named, it posts to the page's own address; if a
    /// field is named, the form has a text field.</summary>
    public static PageAnswer Page(string title, string text, string? button = null, string? field = null)
    {
        var input = field == null ? "" : $"<p><input name={field} required autofocus></p>";
        var form =
            button == null ? "" : $"<form method=post>{input}<button>{WebUtility.HtmlEncode(button)}</button></form>";
        var html = $$"""
            <!doctype html><meta charset=utf-8><title>{{WebUtility.HtmlEncode(title)}}</title>
            <style>
              body { margin: 15vh auto; max-width: 30em; background: #25246b; color: #fffdf5; font: 20px sans-serif; text-align: center }
              h1 { color: #ffd83d }
              small { color: #a9b4f5 }
              input { padding: .5em; border: 0; border-radius: .6em; font: 1em sans-serif }
              button { padding: .6em 2em; border: 0; border-radius: 1em; background: #7df07a; font: bold 1em sans-serif; cursor: pointer }
            </style>
            <h1>{{WebUtility.HtmlEncode(title)}}</h1><p>{{WebUtility.HtmlEncode(text)}}</p>{{form}}
            <p><small>This page is a stand-in that runs on your own machine.</small></p>
            """;
        return new PageAnswer(Encoding.UTF8.GetBytes(html), "text/html; charset=utf-8");
    }
}

/// <summary>The web pages and services that the game links to, served on the loopback address.</summary>
public sealed class OutsidePages : IDisposable
{
    const int MaxBodyLength = 16 << 20;
    const int PortAttempts = 5;

    readonly HttpListener _listener;
    readonly ConcurrentDictionary<string, Func<PageRequest, PageAnswer>> _pages = [];

    /// <summary>Starts serving on any free port. The balancer serves the same pages at its own address.</summary>
    public OutsidePages()
    {
        _listener = Listen();
        Url = _listener.Prefixes.Single().TrimEnd('/');
        Map("club", _ => PageAnswer.Page("The Pexa Club", "Welcome! Your present is waiting in the game."));
        Map(
            "news",
            _ => PageAnswer.Page("Toybox Times", "Local fish slapped again. \"I did not ask for this,\" it says.")
        );
        Map("rate", _ => PageAnswer.Page("Thank you!", "Crumb has read your rating and gone golden brown with pride."));
        Map("feedback", _ => PageAnswer.Page("We are all ears", "Whisper it to the nearest fish. It will pass it on."));
        Map(
            "help",
            _ => PageAnswer.Page("Help desk", "Tell the fish at the desk your help code. It is a very good listener.")
        );
        Map("store", _ => PageAnswer.Page("Pexa", "This is where a newer version would wait for you."));
        _ = Serve();
    }

    /// <summary>The address under which the pages are told to clients, without a slash at its end.</summary>
    public string Url { get; internal set; }

    /// <summary>Answers requests for <c>/name</c> and everything below it. The function may be called on any
    /// thread.</summary>
    public void Map(string name, Func<PageRequest, PageAnswer> page) => _pages[name] = page;

    static HttpListener Listen()
    {
        for (var attempt = 1; ; attempt++)
        {
            var listener = new HttpListener();
            listener.Prefixes.Add($"http://127.0.0.1:{BalancerServer.FreePort()}/");
            try
            {
                listener.Start();
                return listener;
            }
            catch (Exception error) when (error is HttpListenerException or SocketException && attempt < PortAttempts)
            {
                listener.Abort();
            }
        }
    }

    async Task Serve()
    {
        while (_listener.IsListening)
        {
            try
            {
                _ = Answer(await _listener.GetContextAsync().ConfigureAwait(false));
            }
            catch (Exception error) when (error is HttpListenerException or InvalidOperationException)
            {
                return;
            }
        }
    }

    internal async Task Answer(HttpListenerContext context)
    {
        var request = context.Request;
        try
        {
            var body = new byte[Math.Clamp(request.ContentLength64, 0, MaxBodyLength)];
            await request.InputStream.ReadExactlyAsync(body).ConfigureAwait(false);
            var path = request.Url!.AbsolutePath.Trim('/').Split('/', 2);
            var answer =
                request.ContentLength64 <= MaxBodyLength && _pages.TryGetValue(path[0], out var page)
                    ? page(
                        new PageRequest(
                            request.HttpMethod,
                            path.ElementAtOrDefault(1) ?? "",
                            request.QueryString,
                            request.Headers,
                            body
                        )
                    )
                    : PageAnswer.NotFound;
            context.Response.StatusCode = answer.Status;
            context.Response.ContentType = answer.ContentType;
            context.Response.RedirectLocation = answer.Location;
            context.Response.Close(answer.Body, willBlock: false);
        }
        catch (Exception error)
        {
            Log.Warning($"A stand-in page failed: {LogText.Short(error.Message)}");
            context.Response.Abort();
        }
    }

    public void Dispose() => _listener.Close();
}
