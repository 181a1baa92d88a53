using System.Reactive;
using System.Reactive.Linq;
using System.Security.Cryptography;
using System.Text.RegularExpressions;
using Engine.Hosting;
using Engine.Reactive;

namespace Engine.Content;

public enum ContentUpdateState
{
    None,
    DownloadingCatalogInfo,
    DownloadingCatalogs,
    DownloadingContentSet,
    NoContentAvailable,
    ContentReady,
    UsingShippedContent,
    ContentUpdatedFromRemote,
    UsingContentFromCache,
}

/// <summary>Brings files from the web into a cache, from where they count as files of the content folder. A catalogue lists them:
/// <c>{ "files": [ { "name": "sprites/hats/cap.svg", "size": 812, "sha256": "…", "labels": ["downloadable"] } ] }</c>; each lies beside
/// it, named by its hash. Nothing is taken that is not what the catalogue says. All answers come on the main thread.</summary>
public sealed partial class ContentDelivery
{
    /// <summary>The label that every file has.</summary>
    public const string All = "all";

    const int PatienceSeconds = 30;

    sealed record Item(string Name, int Size, string Sha256, string[]? Labels);

    sealed record Catalogue(Item[] Files);

    readonly ContentFolder content;
    readonly HttpClient http;
    readonly string address,
        cache;
    string text = "";

    /// <summary>Without those that came with the game as they are.</summary>
    Item[] items = [];
    long downloaded;
    volatile bool isPaused;

    /// <param name="address">Of the catalogue.</param>
    /// <param name="cache">A folder of its own. What an earlier run left there counts at once.</param>
    public ContentDelivery(ContentFolder content, HttpClient http, string address, string cache)
    {
        this.content = content;
        this.http = http;
        this.address = address;
        this.cache = Directory.CreateDirectory(Path.TrimEndingDirectorySeparator(cache)).FullName;
        try
        {
            if (File.Exists(CatalogueFile))
                Take(Read(File.ReadAllText(CatalogueFile)));
        }
        catch (ContentException error)
        {
            SafeFile.SetAside(CatalogueFile, error.Message);
        }
    }

    /// <summary>Has a say in each address before it is asked for.</summary>
    public Func<string, string>? TransformAddress { get; set; }

    /// <summary>Downloads wait while it is set.</summary>
    public bool IsPaused
    {
        get => isPaused;
        set => isPaused = value;
    }

    /// <summary>Of the download that was begun last.</summary>
    public long DownloadedBytes => Interlocked.Read(ref downloaded);
    public long TotalBytes { get; private set; }

    string CatalogueFile => Path.Combine(cache, "catalogue.json");

    /// <summary>Bytes that are still to be downloaded.</summary>
    public long SizeOf(string label) => Missing(label).Sum(item => (long)item.Size);

    /// <summary>The catalogues that have changed: this one, or none.</summary>
    public IObservable<string[]> Check() => Fetch().Select(string[] (found) => found.text == text ? [] : [address]);

    public IObservable<Unit> Update() => Fetch().Select(Keep);

    /// <summary>What has arrived stays, also when a later file fails.</summary>
    public IObservable<Unit> Download(string label) =>
        Observable.Defer(() =>
        {
            TotalBytes = SizeOf(label);
            downloaded = 0;
            return Missing(label)
                .ToArray()
                .Select(item =>
                    Observable.Defer(() =>
                    {
                        var from = Transformed(new Uri(new Uri(Transformed(address)), item.Sha256).AbsoluteUri);
                        return Streams.RunInBackground(cancel => Download(item, from, cancel));
                    })
                )
                .Concat()
                .Do(_ => { }, _ => Deliver(), Deliver)
                .LastOrDefaultAsync();
        });

    /// <summary>All steps for one set of files, with a word before each. Without the web it makes do with what is here, if that is whole.</summary>
    public IObservable<ContentUpdateState> Load(string set) =>
        Observable.Defer(() =>
        {
            var fresh = Fetch()
                .SelectMany(found =>
                    Tell(ContentUpdateState.DownloadingCatalogs)
                        .Concat(
                            Observable.Defer(() =>
                            {
                                Keep(found);
                                return !Missing(set).Any()
                                    ? Local()
                                    : Tell(ContentUpdateState.DownloadingContentSet)
                                        .Concat(
                                            Download(set)
                                                .SelectMany(_ =>
                                                    Tell(
                                                        ContentUpdateState.ContentUpdatedFromRemote,
                                                        ContentUpdateState.ContentReady
                                                    )
                                                )
                                        );
                            })
                        )
                );
            return Tell(ContentUpdateState.DownloadingCatalogInfo)
                .Concat(
                    fresh.Catch(
                        (Exception error) =>
                        {
                            Log.Warning($"The content '{set}' can't be fetched: {error.Message}");
                            return Missing(set).Any() ? Tell(ContentUpdateState.NoContentAvailable) : Local();
                        }
                    )
                );

            IObservable<ContentUpdateState> Local() =>
                Tell(
                    Labelled(set).Any()
                        ? ContentUpdateState.UsingContentFromCache
                        : ContentUpdateState.UsingShippedContent,
                    ContentUpdateState.ContentReady
                );

            static IObservable<ContentUpdateState> Tell(params ContentUpdateState[] states) =>
                states.Select(Observable.Return).Concat();
        });

    /// <summary>Deletes the downloads that the catalogue no longer lists.</summary>
    public void CleanCache()
    {
        foreach (var file in Directory.GetFiles(cache).Except(items.Select(PathOf)))
            if (Hash().IsMatch(Path.GetFileName(file)))
                File.Delete(file);
    }

    IEnumerable<Item> Labelled(string label) =>
        items.Where(item => label == All || item.Labels?.Contains(label) == true);

    IEnumerable<Item> Missing(string label) =>
        Labelled(label).Where(item => !File.Exists(PathOf(item))).DistinctBy(item => item.Sha256);

    string PathOf(Item item) => Path.Combine(cache, item.Sha256);

    string Transformed(string wanted) => TransformAddress?.Invoke(wanted) ?? wanted;

    void Deliver() =>
        content.Deliver(
            cache,
            items.Where(item => File.Exists(PathOf(item))).Select(item => KeyValuePair.Create(item.Name, PathOf(item)))
        );

    IObservable<(string text, Item[] items)> Fetch() =>
        Observable.Defer(() =>
        {
            var from = Transformed(address);
            return Streams.RunInBackground(async cancel => Read(await http.GetStringAsync(from, cancel)));
        });

    (string text, Item[] items) Read(string json)
    {
        var files = new AuthoredJson().Parse<Catalogue>(json, "the content catalogue").Files;
        if (
            files == null
            || !files.All(item =>
                item is { Name: not null, Sha256: not null, Size: >= 0 }
                && Name().IsMatch(item.Name)
                && Hash().IsMatch(item.Sha256)
            )
        )
            throw new ContentException(
                "Each file of a content catalogue needs a name within the content folder, a size, and its SHA-256 in small letters."
            );
        return (
            json,
            [
                .. files.Where(item =>
                    !File.Exists(content.ShippedPathOf(item.Name))
                    || !Is(item, File.ReadAllBytes(content.ShippedPathOf(item.Name)))
                ),
            ]
        );
    }

    Unit Keep((string text, Item[] items) catalogue)
    {
        if (catalogue.text != text)
            SafeFile.Write(CatalogueFile, catalogue.text);
        Take(catalogue);
        return Unit.Default;
    }

    void Take((string text, Item[] items) catalogue)
    {
        (text, items) = catalogue;
        Deliver();
    }

    async Task<Unit> Download(Item item, string from, CancellationToken cancel)
    {
        await Unpaused(cancel);
        await using var body = await http.GetStreamAsync(from, cancel);
        var bytes = new byte[item.Size];
        for (var at = 0; at < bytes.Length; await Unpaused(cancel))
        {
            using var patience = CancellationTokenSource.CreateLinkedTokenSource(cancel);
            patience.CancelAfter(TimeSpan.FromSeconds(PatienceSeconds));
            var read = await body.ReadAsync(bytes.AsMemory(at), patience.Token);
            if (read == 0)
                break;
            at += read;
            Interlocked.Add(ref downloaded, read);
        }
        if (!Is(item, bytes))
            throw new ContentException($"What came for {item.Name} is not what the catalogue lists.");
        SafeFile.Write(PathOf(item), bytes);
        return Unit.Default;
    }

    async Task Unpaused(CancellationToken cancel)
    {
        while (isPaused)
            await Task.Delay(20, cancel);
    }

    static bool Is(Item item, byte[] bytes) => Convert.ToHexStringLower(SHA256.HashData(bytes)) == item.Sha256;

    [GeneratedRegex(@"^[0-9a-f]{64}\z")]
    private static partial Regex Hash();

    [GeneratedRegex(@"^(\w[\w .-]*/)*\w[\w .-]*\z")]
    private static partial Regex Name();
}
