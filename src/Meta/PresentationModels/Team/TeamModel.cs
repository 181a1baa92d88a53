/*
 * Holds the current team and, once Initialize has run, replaces it on each server update, or with
 * an empty team when the connection is lost. Server updates are also raised as an event that
 * carries the previous team, so that listeners can work out who came or went.
 */
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Engine.Hosting;
using Engine.Injection;
using Engine.Reactive;
using Pexa.Meta.Models.Team;
using Pexa.Meta.Network;
using Pexa.Meta.Operations;
using pexaDTO;

namespace Pexa.Meta.PresentationModels;

/// <summary>The player's team, as the server last described it. Losing the connection ends it.</summary>
public sealed class TeamModel(UpdateTeamEventHandler updates, INetworkConnectionStateObserver connection)
    : ITeamModel,
        IInitializable,
        IDisposable
{
    /// <summary>
    /// Starts with an empty team, but SetTeam also accepts null, so readers have to handle both.
    /// </summary>
    readonly ReactiveProperty<BattleTeam?> _team = new(new BattleTeam());
    readonly ReactiveProperty<bool> _hasTeam = new();
    readonly ReactiveEvent<(BattleTeamUpdate Update, BattleTeam? Previous)> _onUpdateTeam = new();
    readonly CompositeDisposable _disposable = [];

    public IObservable<(BattleTeamUpdate Update, BattleTeam? Previous)> OnUpdateTeam => _onUpdateTeam;
    public IReadOnlyReactiveProperty<BattleTeam?> Team => _team;
    public IReadOnlyReactiveProperty<bool> HasTeamObservable => _hasTeam;
    public bool IsReady { get; private set; }
    public string MatchmakerQueue { get; set; } = "";

    public void Initialize()
    {
        _disposable.Add(updates.OnUpdateTeam.Subscribe(Update));
        var lost = connection.NetworkEstablishedAsObservable.Where(established => !established);
        _disposable.Add(lost.Subscribe(_ => SetTeam(new BattleTeam())));
    }

    public void SetTeam(BattleTeam? team)
    {
        // The team is set before the flag, so whoever reacts to the flag already finds the
        // matching team.
        _team.Value = team;
        _hasTeam.Value = team.HasTeam();
    }

    public string GetTicketId(long playerId)
    {
        if (_team.Value?.Members.FirstOrDefault(member => member.Id == playerId) is { } found)
            return found.TicketId;
        Log.Warning($"{playerId} not found.");
        return "";
    }

    public void Dispose()
    {
        _disposable.Dispose();
        _onUpdateTeam.Complete();
        _team.Dispose();
        _hasTeam.Dispose();
    }

    void Update(BattleTeamUpdate update)
    {
        // Must be read before SetTeam overwrites it.
        var previous = _team.Value;
        SetTeam(update.Team);
        // Any other reason clears the flag again.
        IsReady = update.Reason == BattleTeamUpdateReason.TeamJoinedMatchmaker;
        // Raised last, so that listeners see the new team and IsReady in the model. Subscribers of
        // Team run earlier, before IsReady is updated.
        _onUpdateTeam.Raise((update, previous));
    }
}
