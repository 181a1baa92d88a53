/*
 * Checks how content is listed, downloaded, cached and used, against a web that exists only in
 * memory. Publish puts a list and its files on that web, Start opens the content folder with a
 * delivery on top, and All runs frames until a stream has ended. Each test has its own temporary
 * folder for shipped content and cache. The cache outlives a delivery, so a second Start acts like
 * a restart of the game.
 */
using System.Net;
using System.Reactive.Linq;
using System.Security.Cryptography;
using System.Text;
using Engine.Content;
using Engine.Hosting;
using Newtonsoft.Json;
using static Engine.Content.ContentUpdateState;

namespace Engine.Tests;

public sealed class ContentDeliveryTests : IDisposable
{
    /// <summary>
    /// Answers by the path of the address alone, and with 404 for a page that isn't there, so
    /// clearing the pages acts like losing the server.
    /// </summary>
    sealed class Web : HttpMessageHandler
    {
        public readonly Dictionary<string, string> Pages = [];

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel) =>
            Task.FromResult(
                Pages.TryGetValue(request.RequestUri!.AbsolutePath, out var page)
                    ? new HttpResponseMessage { Content = new StringContent(page) }
                    : new HttpResponseMessage(HttpStatusCode.NotFound)
            );
    }

    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("pexa-");
    readonly GameHost host = new() { Strict = true };
    readonly Web web = new();
    /// <summary>
    /// Set by Start, so it belongs to the delivery started last.
    /// </summary>
    ContentFolder content = null!;

    public ContentDeliveryTests() =>
        File.WriteAllText(Path.Combine(folder.CreateSubdirectory("content").FullName, "shipped.txt"), "shipped");

    string Cache => Path.Combine(folder.FullName, "cache");

    public void Dispose()
    {
        host.Dispose();
        folder.Delete(true);
    }

    static string HashOf(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));

    ContentDelivery Start() =>
        new(
            content = new ContentFolder(Path.Combine(folder.FullName, "content")),
            new HttpClient(web),
            "https://example.com/HASH/list.json",
            Cache
        )
        {
            // Turns the list's address into /1/list.json, which is where Publish puts it.
            TransformAddress = address => address.Replace("HASH", "1"),
        };

    /// <summary>
    /// Files are stored under the hash of their text, not their name. The size counts characters,
    /// which equals bytes only for plain ASCII, so keep the texts to that. Pages from an earlier
    /// call stay; only the list is replaced.
    /// </summary>
    void Publish(params (string name, string text)[] files)
    {
        web.Pages["/1/list.json"] = JsonConvert.SerializeObject(
            new
            {
                files = files.Select(file => new
                {
                    file.name,
                    size = file.text.Length,
                    sha256 = HashOf(file.text),
                    labels = new[] { "downloadable" },
                }),
            }
        );
        foreach (var (_, text) in files)
            web.Pages[$"/1/{HashOf(text)}"] = text;
    }

    /// <summary>
    /// The list arrives only when the stream completes, so a stream that never ends fails here
    /// after 20 seconds.
    /// </summary>
    IList<T> All<T>(IObservable<T> stream)
    {
        IList<T>? all = null;
        stream.ToList().Subscribe(list => all = list);
        Assert.True(
            SpinWait.SpinUntil(
                () =>
                {
                    host.RunFrames(1);
                    return all != null;
                },
                TimeSpan.FromSeconds(20)
            )
        );
        return all!;
    }

    [Fact]
    public void Only_what_is_new_is_fetched_and_counts_as_content_from_then_on()
    {
        Publish(("shipped.txt", "shipped"), ("hats/cap.txt", "cap"));
        var delivery = Start();
        // The shipped file already has the listed text, so only the cap is new.
        Assert.Single(All(delivery.Check())[0]);
        All(delivery.Update());
        Assert.Empty(All(delivery.Check())[0]);
        // Update takes over the list but not the files: the 3 bytes of the cap are still to be
        // fetched.
        Assert.Equal((3, false), (delivery.SizeOf("downloadable"), content.Exists("hats/cap.txt")));

        delivery.IsPaused = true;
        // A paused download wouldn't end by itself, so the stream is cut off after 150 ms. By then
        // the total is known but nothing has been fetched.
        All(
            delivery
                .Download("downloadable")
                .TakeUntil(
                    Reactive.Streams.RunInBackground(async cancel => await Task.Delay(150, cancel).ContinueWith(_ => 0))
                )
        );
        Assert.Equal((0, 3), (delivery.DownloadedBytes, delivery.TotalBytes));
        delivery.IsPaused = false;
        All(delivery.Download("downloadable"));
        Assert.Equal(
            (3, "cap", "cap.txt"),
            (delivery.DownloadedBytes, content.ReadText("hats/cap.txt"), content.Names("hats", "*.txt").Single())
        );

        // The new list changes the shipped file and no longer names the cap, which CleanCache
        // below then removes.
        Publish(("shipped.txt", "newer"));
        Assert.Equal(
            [
                DownloadingCatalogInfo,
                DownloadingCatalogs,
                DownloadingContentSet,
                ContentUpdatedFromRemote,
                ContentReady,
            ],
            All(delivery.Load("all"))
        );
        delivery.CleanCache();
        Assert.False(content.Exists("hats/cap.txt") || File.Exists(Path.Combine(Cache, HashOf("cap"))));

        web.Pages.Clear();
        Assert.Equal([DownloadingCatalogInfo, UsingContentFromCache, ContentReady], All(Start().Load("all")));
        // The text comes from the cache, as the folder itself still holds the shipped one.
        Assert.Equal("newer", content.ReadText("shipped.txt"));
    }

    [Theory]
    [InlineData("hats/cap.txt", "cop", NoContentAvailable)]
    [InlineData("../cap.txt", "cap", ContentReady)]
    public void A_forged_file_or_a_name_outside_the_folder_brings_nothing_in(
        string name,
        string served,
        ContentUpdateState end
    )
    {
        Publish((name, "cap"));
        web.Pages[$"/1/{HashOf("cap")}"] = served;
        Assert.Equal(end, All(Start().Load("all"))[^1]);
        Assert.Equal(["shipped.txt"], content.AllNames);
    }
}
