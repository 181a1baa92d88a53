/*
 * Checks which configuration a session runs on when its content is edited, renewed, damaged,
 * packed with foreign keys or meant for another version of the program. The tests edit a copy of
 * the content, pack it where needed, offer it through the balancer or the servers' folder, and
 * start the session. VersionOf then tells which archive was chosen, and ShortestName, a script
 * variable planted by the test, tells whether its scripts were loaded. xUnit makes a new instance
 * for each test, so edits and notices are not shared between them.
 */
using Engine.Hosting;
using Kestro.ConfigVersioning;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Network;
using Pexa.Platform;
using Pexa.Platform.Js;
using Pexa.Platform.Js.Converters;
using Pexa.Servers;

namespace Pexa.Meta.Tests;

public sealed class ArchiveTests : IDisposable
{
    /// <summary>
    /// Has to match the text in version.json: if it does not, the replacement in PackNewer changes
    /// nothing and the archive keeps its old version.
    /// </summary>
    const string Own = "1.0.0.1-pexa";
    const string Newer = "1.0.0.2-pexa";

    readonly EditedContent _content = new();
    readonly RecordedNotices _notices = new();

    public void Dispose() => _content.Dispose();

    static string VersionOf(Session session) => session.Get<IAppSettings<ConfigVersion>>().Settings.Full;

    static int ShortestName(Session session) =>
        session.Get<IJsExecutor>().GetValueByName("ShortestName", CommonJsConverters.Int);

    /// <summary>
    /// Appends a declaration to the script. Of several, the last to run wins, so setting 4 and then
    /// 5 gives 5.
    /// </summary>
    void SetShortestName(int length) =>
        _content.Edit("scripts/main.js", text => $"{text}\nvar ShortestName = {length};");

    /// <summary>
    /// Both edits have to come before packing, or the archive would lack them.
    /// </summary>
    byte[] PackNewer(ArchiveKeys keys)
    {
        _content.Edit("version.json", text => text.Replace(Own, Newer));
        SetShortestName(7);
        return _content.Pack(keys);
    }

    [Fact]
    public void An_edited_script_counts_from_the_next_start()
    {
        SetShortestName(4);
        using var session = new Session(content: _content.Folder);
        Assert.Equal(4, ShortestName(session));

        SetShortestName(5);
        session.Start();

        Assert.Equal(5, ShortestName(session));
    }

    [Fact]
    public void A_newer_archive_is_fetched_and_serves_until_it_is_damaged()
    {
        // Not connected yet, so that the newer archive is on offer before the first start. The
        // servers are restarted below to pick up the file.
        using var session = new Session(connect: false);
        var offered = Path.Combine(DataFolder.Require("servers"), LocalServers.ArchiveFileName);
        File.WriteAllBytes(offered, PackNewer(ArchiveKeys.Load()));
        session.StopServers();
        session.StartServers();

        session.Start();
        Assert.Equal((Newer, 7), (VersionOf(session), ShortestName(session)));

        // With nothing on offer, the newer version can come only from the copy the client saved.
        session.Servers.Balancer.Archive = null;
        session.Start();
        Assert.Equal(Newer, VersionOf(session));

        // Half of the archive is written over the saved copy, and the next start has to fall back
        // to the client's own version.
        var saved = session.Get<IConfigsProvider>().Data.Bytes;
        File.WriteAllBytes(PexaPathsUtil.GameDataCombine("Configs", "archive.bytes"), saved[..(saved.Count / 2)]);
        session.Start();
        Assert.Equal(Own, VersionOf(session));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_foreign_or_damaged_archive_is_refused_and_the_own_one_serves(bool isForeign)
    {
        using var session = new Session(_notices.Bind, connect: false);
        // Two ways to be refused: intact bytes packed with unknown keys, or the right keys with a
        // single bit flipped in the middle.
        var bytes = PackNewer(isForeign ? ArchiveKeys.Create() : ArchiveKeys.Load());
        if (!isForeign)
            bytes[bytes.Length / 2] ^= 1;
        session.Servers.Balancer.Archive = new OfferedArchive(Newer, bytes);

        session.Start();

        Assert.Equal(Own, VersionOf(session));
        // The refusal is silent: the player gets no notice.
        Assert.Empty(_notices.Shown);
    }

    [Fact]
    public void Another_version_of_the_program_stops_the_chain_at_the_prompt()
    {
        using var session = new Session();
        var isPrompted = false;
        session.Get<PexaNetworkChainObserver>().OnApplicationHaveNewVersionInStore.Subscribe(_ => isPrompted = true);
        // Differs from the own version in the second number, where Newer differs only in the last;
        // this leads to the prompt instead of a download.
        session.Servers.Balancer.Archive = new OfferedArchive("1.1.0.1-pexa", []);

        session.Get<IConnectionRestarter>().RestartConnection("Again", false);
        session.Until(() => isPrompted);
        // Keeps running after the prompt to show that the chain stays in this state and does not
        // move on.
        session.Frames(600);

        Assert.Equal(typeof(CheckOnNewVersionState), session.Get<PexaNetworkChain>().GetCurrentStateType());
    }

    [Fact]
    public void Every_setting_of_the_shipped_archive_can_be_read()
    {
        using var session = new Session();
        // Finds the exported classes beside GameSettings that are bound as settings. The cast to
        // IAppSettings<object> relies on variance, which works for reference types only, hence
        // IsClass.
        var bound =
            from type in typeof(GameSettings).Assembly.GetExportedTypes()
            where type.Namespace == typeof(GameSettings).Namespace && type.IsClass
            let contract = typeof(IAppSettings<>).MakeGenericType(type)
            where session.Services.Has(contract)
            select (type, (IAppSettings<object>)session.Services.Get(contract)!);

        // Needed because Assert.All passes on an empty sequence.
        Assert.NotEmpty(bound);
        Assert.All(bound, setting => Assert.True(setting.Item2.Settings != null, setting.type.Name));
    }
}
