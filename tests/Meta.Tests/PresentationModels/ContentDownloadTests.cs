/*
 * Tests the loading step that fetches extra content, against a server that lives in memory. The
 * step reads two catalogues, asks the player once with the total size, and downloads after the
 * answer. ContentServer stands behind the HttpClient and also supplies the address settings, so no
 * request leaves the process. Tests fill it with Offer, start the step by subscribing, and then
 * drive the session until the popup or the end is reached.
 */
using System.Net;
using System.Security.Cryptography;
using System.Text;
using Engine.Hosting;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.PresentationModels;

namespace Pexa.Meta.Tests;

public sealed class ContentDownloadTests
{
    /// <summary>
    /// Both catalogues count towards the size: 1 MiB and half a MiB are shown as "2". In the second
    /// row the match catalogue is empty and adds nothing to the 3.
    /// </summary>
    [Theory]
    [InlineData(1 << 20, 1 << 19, "2")]
    [InlineData(3 << 20, 0, "3")]
    public void The_player_is_asked_once_and_nothing_is_fetched_before(int menuBytes, int matchBytes, string megabytes)
    {
        using var session = new Session();
        var server = new ContentServer();
        server.Offer("catalog_h.json", "menus.bin", menuBytes);
        server.Offer("catalogs_h/catalog.json", "match.bin", matchBytes);
        var dialogs = session.Get<IDialogDataQueue>();
        var isDone = false;

        StepOf(session, server).GetStep().Subscribe(_ => { }, () => isDone = true);
        session.Until(() => dialogs.CurrentItem.Value != null);
        // Leaves time for a download that starts too early to show up among the requests.
        session.Frames(5);
        var question = (MessagePopupData)dialogs.CurrentItem.Value!;
        Assert.Equal([megabytes], question.MessageLabelModel.Args!);
        // Content files are requested by their hash, without an extension, so a path ending in
        // .json can only be a catalogue.
        Assert.All(server.Asked, address => Assert.EndsWith(".json", address));

        question.PoolableButtonsModel.ButtonModels[0].Click();
        session.Until(() => isDone);
        Assert.True(session.UI.Content.Exists("menus.bin"));
        Assert.Equal(matchBytes > 0, session.UI.Content.Exists("match.bin"));
    }

    [Fact]
    public void Without_an_answer_the_game_goes_on_with_the_content_at_hand()
    {
        using var session = new Session();

        // Nothing was offered, so requests are answered with 404, and the step must complete all
        // the same.
        session.Await(StepOf(session, new ContentServer()).GetStep());
    }

    [Fact]
    public void A_failed_download_is_said_on_the_loading_screen_and_tried_again_without_another_question()
    {
        using var session = new Session();
        // The catalogues arrive, so the question can be asked, but the files behind them fail.
        var server = new ContentServer { HasOnlyCatalogues = true };
        server.Offer("catalog_h.json", "menus.bin", 1000);
        server.Offer("catalogs_h/catalog.json", "match.bin", 0);
        var dialogs = session.Get<IDialogDataQueue>();
        var isDone = false;

        StepOf(session, server).GetStep().Subscribe(_ => { }, () => isDone = true);
        session.Until(() => dialogs.CurrentItem.Value != null);
        ((MessagePopupData)dialogs.CurrentItem.Value!).PoolableButtonsModel.ButtonModels[0].Click();
        session.Until(() => ScreenText() == "bundle_downloading_error");
        Assert.Equal(AppState.SystemSleep, session.Host.App.SleepTimeout);

        // From here on nothing is clicked; the step has to try again by itself to finish.
        server.HasOnlyCatalogues = false;
        session.Until(() => isDone);
        Assert.True(session.UI.Content.Exists("menus.bin"));

        // Null while no preloader is shown or it is of another kind, so the wait above simply goes
        // on.
        string? ScreenText() =>
            (session.Get<IPreloaderProvider>().CurrentPreloader.Value as IBasicPreloaderPresentationModel)
                ?.LabelModel
                ?.LabelValue;
    }

    static LoadBundleNavigatorStep StepOf(Session session, ContentServer server) =>
        session.Services.Make<LoadBundleNavigatorStep>(
            new DownloadableContent(session.UI.Content, server, new HttpClient(server), DataFolder.Require("downloads"))
        );

    sealed class ContentServer : HttpMessageHandler, IAppSettings<BundleUrl>
    {
        readonly Dictionary<string, byte[]> _files = [];

        public BundleUrl Settings => new("http://127.0.0.1/", "h");
        /// <summary>
        /// Requests may come from several threads, while the test reads the list.
        /// </summary>
        public System.Collections.Concurrent.ConcurrentQueue<string> Asked { get; } = [];

        public bool HasOnlyCatalogues { get; set; }

        /// <summary>
        /// Makes a file of zero bytes with its true hash and a catalogue that lists it. Size 0
        /// leaves the catalogue empty, so the name is then unused.
        /// </summary>
        public void Offer(string catalogue, string name, int size)
        {
            var hash = Convert.ToHexStringLower(SHA256.HashData(new byte[size]));
            var entry =
                size == 0
                    ? ""
                    : $$"""{ "name": "{{name}}", "size": {{size}}, "sha256": "{{hash}}", "labels": ["downloadable"] }""";
            _files[$"/prod/Win64/{catalogue}"] = Encoding.UTF8.GetBytes($$"""{ "files": [{{entry}}] }""");
            // The file lies beside its catalogue: "catalogs_h/catalog.json" gives the folder
            // "catalogs_h/". Without a slash LastIndexOf returns -1, so the range is empty and the
            // file lies at the top.
            _files[$"/prod/Win64/{catalogue[..(catalogue.LastIndexOf('/') + 1)]}{hash}"] = new byte[size];
        }

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel)
        {
            Asked.Enqueue(request.RequestUri!.AbsolutePath);
            var file = _files.GetValueOrDefault(request.RequestUri.AbsolutePath);
            // A path without an extension is a content file, as those are named by hash; this is
            // how the catalogues stay reachable.
            var isMissing =
                file == null || (HasOnlyCatalogues && Path.GetExtension(request.RequestUri.AbsolutePath) == "");
            return Task.FromResult(
                isMissing
                    ? new HttpResponseMessage(HttpStatusCode.NotFound)
                    : new() { Content = new ByteArrayContent(file!) }
            );
        }
    }
}
