/*
 * Runs PexaVariableStorage against a fake account state and a fake server, both controlled by the
 * test. Come announces settings with a new id, SetValue and Save turn a local change into a
 * SetSettingsRequest kept in Got, and Answer completes the latest one. An accepted change comes
 * back through Publish, which raises the id. Tests open a second storage to see what outlives the
 * first, and one test puts a router between the storage and the local preferences.
 */
using Engine.Hosting;
using Google.Protobuf;
using Kestro.Encryption;
using Kestro.Networking;
using Pexa.Platform;
using Pexa.Utils.Reactive;
using quibDTO;

namespace Kestro.Tests;

/// <summary>Tests the settings of an account with a server that answers when the test tells it to.</summary>
public sealed class SettingsTests : IDisposable
{
    readonly Sandbox _box = new();
    readonly Server _server = new();
    readonly State _state = new();

    public void Dispose() => _box.Dispose();

    /// <summary>
    /// Each call shares _state, _server and the same key, so a later storage can read what an
    /// earlier one wrote, and the requests of both land in Got.
    /// </summary>
    PexaVariableStorage<ServerRequest> Open() =>
        new(null!, _state, _server, _server, new GuidKeyEncryptor(Guid.Empty, new byte[16]));

    sealed class State : IPlayerSettingsState
    {
        readonly ObservableProperty<long> _id = new(-1);

        public long StateId => _id.Value;
        public IObservable<long> StateIds => _id;
        public IReadOnlyDictionary<string, string> Settings { get; private set; } = new Dictionary<string, string>();

        /// <summary>
        /// The settings are replaced before the id, because the new id notifies subscribers, who
        /// would otherwise still read the old settings.
        /// </summary>
        public void Come(long newId, params (string, string)[] settings)
        {
            Settings = settings.ToDictionary();
            _id.Value = newId;
        }

        /// <summary>
        /// Raising the id by one brings it level with the request: from state 7 the storage sends
        /// 8, and after the answer the state is 8 too.
        /// </summary>
        public void Publish(IReadOnlyDictionary<string, string> settings)
        {
            Settings = settings.ToDictionary();
            _id.Value++;
        }
    }

    sealed class Server : INetworkConnectionState, INetworkRequestsSender<ServerRequest>
    {
        public readonly List<(SetSettingsRequest Request, Action<NetworkEvent> Answer)> Got = [];
        public bool Up = true;

        public event Action? OnNetworkEstablished;
        /// <summary>
        /// Handlers are dropped, so setting Up to false raises no event, and the storage has to ask
        /// IsNetworkEstablished.
        /// </summary>
        public event Action<string>? OnNetworkCutoff
        {
            add { }
            remove { }
        }

        public Type? GetCurrentStateType() => null;

        public bool IsNetworkEstablished() => Up;

        /// <summary>
        /// Up is set first because a handler may ask for the connection or send at once.
        /// </summary>
        public void ComeUp()
        {
            Up = true;
            OnNetworkEstablished?.Invoke();
        }

        /// <summary>
        /// Nothing is answered here and the timeout is ignored, so a request stays open until the
        /// test calls Answer. Any message other than SetSettingsRequest fails the cast.
        /// </summary>
        public void send(
            ServerRequest request,
            IMessage e,
            Action<NetworkEvent>? callback = null,
            object? data = null,
            float? timeout = null,
            bool next = false,
            bool useTimeoutInQueue = true
        ) => Got.Add(((SetSettingsRequest)e, callback!));

        /// <summary>
        /// Only the latest request can be answered, and code 0 means accepted. With nothing sent
        /// yet, the index throws.
        /// </summary>
        public void Answer(int code = 0) => Got[^1].Answer(new NetworkEvent(null, code, "", 1, null, null, null));

        public void RemoveCallbacks(Action<NetworkEvent> callback) { }

        public void RemoveCallbacks(object target) { }
    }

    [Fact]
    public void Only_changes_travel_and_both_sides_agree_afterwards()
    {
        using var storage = Open();
        _state.Come(7, ("volume", "0.5"), ("lang", "en"));
        Assert.Empty(_server.Got);
        storage.SetValue("volume", 0.8f);
        storage.Save();
        var sent = _server.Got.Single().Request;
        // Only the changed key travels; lang stays out because the server already has it.
        Assert.Equal((8L, "0.8", 1), (sent.StateId, sent.UserSettings["volume"], sent.UserSettings.Count));
        _server.Answer();
        Assert.Equal((8L, "0.8"), (_state.StateId, _state.Settings["volume"]));
        // Publishing the accepted change notifies the storage again, which must not set off
        // another request.
        Assert.Single(_server.Got);

        using var again = Open();
        var (volume, whole) = (0f, 5);
        Assert.True(again.TryGetValueFloat("volume", ref volume));
        Assert.Equal(0.8f, volume);
        // A text of 0.8 is no int and the other key is missing. Both reads fail and must leave the
        // variable at its earlier 5.
        Assert.False(again.TryGetValueInt("volume", ref whole) || again.TryGetValueInt("missing", ref whole));
        Assert.Equal(5, whole);
    }

    [Fact]
    public void Settings_that_cannot_be_written_hold_and_go_into_the_file_later()
    {
        using var storage = Open();
        _state.Come(1);
        var file = PexaVariableStorage<ServerRequest>.FileName;
        // A folder in the file's place makes writing fail, yet the request still has to go out.
        Directory.CreateDirectory(file);
        storage.SetValue("a", 1);
        storage.Save();
        Assert.Equal("1", _server.Got.Single().Request.UserSettings["a"]);

        Directory.Delete(file);
        storage.Save();
        using var again = Open();
        Assert.True(again.HasValue("a"));
    }

    [Fact]
    public void What_changes_while_a_request_is_under_way_is_not_lost()
    {
        using var storage = Open();
        _state.Come(1);
        storage.SetValue("a", 1);
        storage.Save();
        storage.SetValue("a", 2);
        // This Save comes while the first request is open. The answer to a = 1 must not undo the
        // 2, which travels with state id 3, one above the state just accepted.
        storage.Save();
        _server.Answer();
        Assert.True(storage.TryGetValue("a", out var value));
        Assert.Equal(2, value);
        Assert.Equal(
            (2, 3L, "2"),
            (_server.Got.Count, _server.Got[1].Request.StateId, _server.Got[1].Request.UserSettings["a"])
        );
        _server.Answer();
        Assert.Equal((3L, "2", 2), (_state.StateId, _state.Settings["a"], _server.Got.Count));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_change_behind_a_push_outlives_a_kill(bool isFirstAnswered)
    {
        // The text is shaped like a date with an offset, so a reader that parsed it as a date on
        // its way through the file would return something else.
        const string second = "2026-12-26T10:00:00+05:00";
        var killed = Open();
        _state.Come(1);
        foreach (var value in (string[])["first", second])
        {
            killed.SetValue("a", value);
            killed.Save();
        }
        if (isFirstAnswered)
            _server.Answer();
        killed.Dispose();
        _state.Come(-1);

        using var next = Open();
        // The account now holds the first value, whether or not its answer arrived before the
        // kill. The kept second value must be seen as newer and be sent again.
        _state.Come(2, ("a", "first"));

        Assert.True(next.TryGetValue("a", out var kept));
        Assert.Equal(second, kept);
        Assert.Equal(second, _server.Got[^1].Request.UserSettings["a"]);
    }

    [Fact]
    public void A_change_after_a_lost_answer_is_newer_than_what_the_server_has()
    {
        using var storage = Open();
        _state.Come(1);
        storage.SetValue("lang", "de");
        storage.Save();
        _server.Up = false;
        // The client sees a canceled request although the server did store de, as state 2 shows
        // below. The later fr must therefore win over it.
        _server.Answer((int)ClientRequestError.ClientCanceled);
        storage.SetValue("lang", "fr");
        storage.Save();
        _server.Up = true;
        _state.Come(2, ("lang", "de"));

        Assert.True(storage.TryGetValue("lang", out var lang));
        Assert.Equal("fr", lang);
        Assert.Equal("fr", _server.Got[^1].Request.UserSettings["lang"]);
    }

    [Fact]
    public void Lost_requests_come_again_and_refused_ones_do_not()
    {
        using var storage = Open();
        _server.Up = false;
        _state.Come(1);
        storage.SetValue("a", 1);
        storage.Save();
        Assert.Empty(_server.Got);
        _server.ComeUp();
        // A timed out request is repeated after about two seconds: nothing yet at 1.9 s, sent at
        // 2.1 s. The second turn shows that repeats are repeated too.
        for (var lost = 1; lost <= 2; lost++)
        {
            _server.Answer((int)ClientRequestError.ClientTimeout);
            _box.Host.RunFrame(1.9f);
            Assert.Equal(lost, _server.Got.Count);
            _box.Host.RunFrame(0.2f);
            Assert.Equal(lost + 1, _server.Got.Count);
        }
        // A refusal is final: ten more seconds leave the count at 3, the first try and two
        // repeats. It also causes the only warning, so timeouts log none.
        _server.Answer((int)RequestErrorCode.InvalidSettings);
        _box.Host.RunFrames(10, 1);
        Assert.Equal(3, _server.Got.Count);
        Assert.Single(_box.Logged(LogLevel.Warning));
    }

    [Fact]
    public void Newer_settings_of_the_account_win()
    {
        using var storage = Open();
        _state.Come(1, ("lang", "en"));
        storage.SetValue("lang", "de");
        // The change to de was never saved, and the account has moved from 1 to 5 in the meantime,
        // so its value wins.
        _state.Come(5, ("lang", "fr"), ("new", "1"));
        Assert.True(storage.TryGetValue("lang", out var lang));
        Assert.Equal("fr", lang);
        storage.DeleteKey("lang");
        Assert.False(storage.HasValue("lang"));
        // The deletion goes out without a call to Save, and the key still travels so that the
        // server learns of it.
        Assert.Equal("", _server.Got[^1].Request.UserSettings["lang"]);
    }

    [Fact]
    public void A_key_on_the_wrong_side_moves_once()
    {
        using var storage = Open();
        var prefs = new PexaPlayerPrefsJSON(new LocalPrefsIoController(new GuidKeyEncryptor(Guid.Empty, new byte[16])));
        // Both keys belong to the server but are put into the local preferences, while other is
        // put on the server's side although it is local.
        prefs.SetString("lang", "de", true);
        prefs.SetFloat("smse", 0.4f, true);
        storage.SetValue("other", 42);
        var router = new KeyRoutingVariableStorage(storage, prefs, RoutedSettingsKeys.ServerKeys);
        // Whoever hears of a set value must already find it in the router, so a move may leave no
        // gap.
        using var reader = router.OnSetVariable.Subscribe(set => Assert.True(router.HasValue(set.Key)));
        // The read itself moves the key, so it has to stand first; the operands run from left to
        // right.
        Assert.True(router.TryGetValue("lang", out var lang) && storage.HasValue("lang") && !prefs.HasKey("lang"));
        Assert.Equal("de", lang);
        var sensitivity = 0f;
        Assert.True(router.TryGetValueFloat("smse", ref sensitivity) && !prefs.HasKey("smse"));
        Assert.Equal(0.4f, sensitivity);
        var other = 0;
        Assert.True(router.TryGetValueInt("other", ref other) && !storage.HasValue("other"));
        Assert.Equal((42, 42), (other, prefs.GetInt("other")));
        // Three keys were misplaced, so a fourth line would mean that one of them moved twice.
        Assert.Equal(3, _box.Logged(LogLevel.Info).Count(line => line.StartsWith("[Storage] migration")));
        var shake = false;
        router.SetValue("csh", true);
        Assert.True(router.TryGetValueBool("csh", ref shake) && shake);
    }

    [Fact]
    public void A_damaged_file_gives_empty_settings()
    {
        using (var storage = Open())
        {
            storage.SetValue("a", 1);
            storage.Save();
        }
        var file = PexaVariableStorage<ServerRequest>.FileName;
        // Nothing is asserted in the body: opening, saving and disposing only have to get through
        // without an exception.
        Mutations.Feed(
            File.ReadAllBytes(file),
            2000,
            bytes =>
            {
                File.WriteAllBytes(file, bytes);
                using var storage = Open();
                storage.Save();
            }
        );
    }
}
