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

/// <summary>Downloads files into a cache. From then on they count as files of the content folder. A catalogue lists
/// them: <c>{ "files": [ { "name": "sprites/hats/cap.svg", "size": 812, "sha256": "…", "labels": ["downloadable"] } ]
/// }</c>. Each file is on the server beside the catalogue, named by its hash. A file that differs from its entry is
/// refused. All results are delivered on the main thread.</summary>
public sealed partial class ContentDelivery
{
    /// <summary>The label that every file has.</summary>
    public const string All = "all";

    /// <summary>A download fails when nothing arrives for this long.</summary>
    const int PatienceSeconds = 30;

    sealed record Item(string Name, int Size, string Sha256, string[]? Labels);

    sealed record Catalogue(Item[] Files);

    readonly ContentFolder content;
    readonly HttpClient http;
    readonly string address,
        cache;
    string text = "";

    /// <summary>The files of the catalogue, except for those that came with the game unchanged.</summary>
    Item[] items = [];
    long downloaded;
    volatile bool isPaused;

    /// <param name="address">The address of the catalogue.</param>
    /// <param name="cache">A folder only for downloads. Files that an earlier run left there are used at once.</param>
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
        catch (Exception error) when (error is ContentException or UnauthorizedAccessException)
        {
            SafeFile.SetAside(CatalogueFile, error.Message);
        }
    }

    /// <summary>Can change each address before it is requested.</summary>
    public Func<string, string>? TransformAddress { get; set; }

    /// <summary>While true, downloads wait.</summary>
    public bool IsPaused
    {
        get => isPaused;
        set => isPaused = value;
    }

    /// <summary>Bytes that the latest download has received so far.</summary>
    public long DownloadedBytes => Interlocked.Read(ref downloaded);
    public long TotalBytes { get; private set; }

    string CatalogueFile => Path.Combine(cache, "catalogue.json");

    /// <summary>Bytes that are still to be downloaded.</summary>
    public long SizeOf(string label) => Missing(label).Sum(item => (long)item.Size);

    /// <summary>Returns the addresses of catalogues that have changed, which is this one or none.</summary>
    public IObservable<string[]> Check() => Fetch().Select(string[] (found) => found.text == text ? [] : [address]);

    public IObservable<Unit> Update() => Fetch().Select(Keep);

    /// <summary>Downloads all missing files with a label. Files that have arrived stay, even if a later one
    /// fails.</summary>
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

    /// <summary>Updates the catalogue and downloads a set of files, and reports each step. Without a connection it uses
    /// the files that are here, if none is missing.</summary>
    public IObservable<ContentUpdateState> Load(string set) =>
        Observable.Defer(() =>
        {
            var fresh = Fetch()
                .SelectMany(found =>
                    Report(ContentUpdateState.DownloadingCatalogs)
                        .Concat(
                            Observable.Defer(() =>
                            {
                                Keep(found);
                                return !Missing(set).Any()
                                    ? Local()
                                    : Report(ContentUpdateState.DownloadingContentSet)
                                        .Concat(
                                            Download(set)
                                                .SelectMany(_ =>
                                                    Report(
                                                        ContentUpdateState.ContentUpdatedFromRemote,
                                                        ContentUpdateState.ContentReady
                                                    )
                                                )
                                        );
                            })
                        )
                );
            return Report(ContentUpdateState.DownloadingCatalogInfo)
                .Concat(
                    fresh.Catch(
                        (Exception error) =>
                        {
                            Log.Warning($"The content '{set}' can't be fetched: {error.Message}");
                            return Missing(set).Any() ? Report(ContentUpdateState.NoContentAvailable) : Local();
                        }
                    )
                );

            IObservable<ContentUpdateState> Local() =>
                Report(
                    Labelled(set).Any()
                        ? ContentUpdateState.UsingContentFromCache
                        : ContentUpdateState.UsingShippedContent,
                    ContentUpdateState.ContentReady
                );

            static IObservable<ContentUpdateState> Report(params ContentUpdateState[] states) =>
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
                    || !Matches(item, File.ReadAllBytes(content.ShippedPathOf(item.Name)))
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
        for (var received = 0; received < bytes.Length; await Unpaused(cancel))
        {
            using var patience = CancellationTokenSource.CreateLinkedTokenSource(cancel);
            patience.CancelAfter(TimeSpan.FromSeconds(PatienceSeconds));
            var read = await body.ReadAsync(bytes.AsMemory(received), patience.Token);
            if (read == 0)
                break;
            received += read;
            Interlocked.Add(ref downloaded, read);
        }
        if (!Matches(item, bytes))
            throw new ContentException($"What came for {item.Name} is not what the catalogue lists.");
        SafeFile.Write(PathOf(item), bytes);
        return Unit.Default;
    }

    async Task Unpaused(CancellationToken cancel)
    {
        while (isPaused)
            await Task.Delay(20, cancel);
    }

    static bool Matches(Item item, byte[] bytes) => Convert.ToHexStringLower(SHA256.HashData(bytes)) == item.Sha256;

    [GeneratedRegex(@"^[0-9a-f]{64}\z")]
    private static partial Regex Hash();

    [GeneratedRegex(@"^(\w[\w .-]*/)*\w[\w .-]*\z")]
    private static partial Regex Name();
}
