using Google.Protobuf;
using Pexa.Meta.Network;
using pexaDTO;

namespace Pexa.Servers;

/// <summary>A change of one player, with access to the server. The player is only saved if the whole change
/// succeeds.</summary>
sealed class MetaCall(MetaServer server, long? playerId, MetaSession? session = null)
{
    /// <summary>Milliseconds by which a client's estimate of the server's time may be wrong.</summary>
    public const long ClockSlack = 2000;

    readonly Dictionary<string, int> _counters = [];
    StoredPlayer? _stored;
    QuestData? _questsKnownToClient;
    Calendar? _calendar;

    public MetaServer Server => server;
    public PlayerStore Players => server.Players;
    public Rules Rules => server.Rules;
    public MetaSession Session =>
        session ?? throw new InvalidOperationException("No client has asked for this change.");

    public long Now { get; } = server.Clock.Now;

    /// <summary>Whatever is due by this time counts as due now, because a client that asks a moment too early wouldn't
    /// ask again.</summary>
    public long DueTime => Now + ClockSlack;
    public Calendar Calendar => _calendar ??= Rules.Call<Calendar>("calendar", DueTime);

    public Player Player => Stored.Player;
    public PlayerNotes Notes => Stored.Notes;

    /// <summary>The player's progress in the form that the rule scripts read.</summary>
    public object Progress => Servers.Progress.Of(Player);

    public StoredPlayer Stored
    {
        get
        {
            if (_stored == null)
            {
                _stored =
                    (playerId is { } id ? Players.Load(id) : null)
                    ?? throw new MetaError(quibDTO.RequestErrorCode.PlayerNotFound);
                _questsKnownToClient = _stored.Player.QuestData.Clone();
            }
            return _stored;
        }
        set => _stored = value;
    }

    /// <summary>Counts an action of the player that may advance quests.</summary>
    public void Count(string counter, int amount = 1) =>
        _counters[counter] = _counters.GetValueOrDefault(counter) + amount;

    public void AdvanceQuests()
    {
        Quests.Advance(this, _counters);
        _counters.Clear();
    }

    /// <summary>Has the quests sent to the client at the end of this change, even if they are unchanged.</summary>
    public void ResendQuests() => _questsKnownToClient = null;

    public void Push(MSP.Event name, IMessage payload) => server.Push(Player.PlayerId, name, payload);

    /// <summary>Advances quests and orders after the change, saves the player, and tells the player and their team what
    /// is new.</summary>
    /// <param name="isPlayerSent">Whether the answer contains the whole player anyway, so that no events are
    /// needed.</param>
    public void Finish(bool isPlayerSent = false)
    {
        if (_stored == null)
            return;
        AdvanceQuests();
        var newOrders = Orders.MoveWaitingToPending(this);
        Players.Save(_stored);
        var id = Player.PlayerId;
        server.AfterSave(() => server.Teams.UpdateLook(id));
        if (isPlayerSent)
            return;
        if (newOrders.Count > 0)
            Push(MSP.Event.PENDING_ORDERS_APPEARED, new quibDTO.PendingOrdersAppeared { NewOrders = { newOrders } });
        if (!Player.QuestData.Equals(_questsKnownToClient))
            Push(MSP.Event.QUEST_REFRESH_EVENT, Player.QuestData);
    }
}

/// <summary>The day and the season that a time falls into, and the time at which the next day begins.</summary>
sealed record Calendar(int Day, int Season, long NextDay);
