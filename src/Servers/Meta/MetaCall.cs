using Google.Protobuf;
using Pexa.Meta.Network;
using pexaDTO;

namespace Pexa.Servers;

/// <summary>One change of one player, and the server around it. The player is saved when the change has ended well, and only then.</summary>
sealed class MetaCall(MetaServer server, long? playerId, MetaSession? session = null)
{
    /// <summary>Milliseconds by which a client's idea of the server's time may be off.</summary>
    public const long ClockSlack = 2000;

    readonly Dictionary<string, int> _counters = [];
    StoredPlayer? _stored;
    QuestData? _questsAsTold;
    Calendar? _calendar;

    public MetaServer Server => server;
    public PlayerStore Players => server.Players;
    public Rules Rules => server.Rules;
    public MetaSession Session =>
        session ?? throw new InvalidOperationException("No client has asked for this change.");

    public long Now { get; } = server.Clock.Now;

    /// <summary>What is due by this time counts as due now: a client that asks a moment early would not ask again.</summary>
    public long DueTime => Now + ClockSlack;
    public Calendar Calendar => _calendar ??= Rules.Call<Calendar>("calendar", DueTime);

    public Player Player => Stored.Player;
    public PlayerNotes Notes => Stored.Notes;

    /// <summary>The player as the rules see it, at this moment.</summary>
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
                _questsAsTold = _stored.Player.QuestData.Clone();
            }
            return _stored;
        }
        set => _stored = value;
    }

    /// <summary>Notes something that quests may count.</summary>
    public void Count(string counter, int amount = 1) =>
        _counters[counter] = _counters.GetValueOrDefault(counter) + amount;

    public void AdvanceQuests()
    {
        Quests.Advance(this, _counters);
        _counters.Clear();
    }

    /// <summary>The quests are pushed at the end even if they have not changed.</summary>
    public void TellQuests() => _questsAsTold = null;

    public void Push(MSP.Event name, IMessage load) => server.Push(Player.PlayerId, name, load);

    /// <summary>Draws the consequences of the change, saves it, and tells the player and its team what is new to them.</summary>
    /// <param name="isPlayerSent">Whether the client gets the whole player anyway.</param>
    public void Finish(bool isPlayerSent = false)
    {
        if (_stored == null)
            return;
        AdvanceQuests();
        var newOrders = Orders.MoveUp(this);
        Players.Save(_stored);
        var id = Player.PlayerId;
        server.AfterSave(() => server.Teams.UpdateLook(id));
        if (isPlayerSent)
            return;
        if (newOrders.Count > 0)
            Push(MSP.Event.PENDING_ORDERS_APPEARED, new quibDTO.PendingOrdersAppeared { NewOrders = { newOrders } });
        if (!Player.QuestData.Equals(_questsAsTold))
            Push(MSP.Event.QUEST_REFRESH_EVENT, Player.QuestData);
    }
}

/// <summary>Where a moment lies among days and seasons.</summary>
sealed record Calendar(int Day, int Season, long NextDay);
