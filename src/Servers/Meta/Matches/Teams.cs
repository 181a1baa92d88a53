using System.Security.Cryptography;
using Pexa.Meta.Network;
using pexaDTO;
using Reason = pexaDTO.BattleTeamUpdateReason;

namespace Pexa.Servers;

/// <summary>Teams of friends who search for a match together. Teams are kept in memory only. A player who goes offline
/// leaves their team.</summary>
sealed class Teams
{
    const int CodeLength = 6;

    /// <summary>Replaces the ticket secrets of the other members in what a member sees. No match accepts it.</summary>
    const string HiddenSecret = "hidden";

    readonly MetaServer _server;
    readonly List<Team> _teams = [];

    sealed class Team(BattleTeam message, string queue)
    {
        public BattleTeam Message => message;
        public string Queue => queue;
        public bool IsSearching { get; set; }

        /// <summary>The match that was found for the team and that its members have not been sent to yet.</summary>
        public SharedMatchmakingStatus? Match { get; set; }

        /// <summary>The members without a tester's fake teammates, who have ids below 0 and are always ready.</summary>
        public BattleTeamMember[] Humans => [.. message.Members.Where(member => member.Id > 0)];

        public BattleTeamMember? Find(long playerId) => message.Members.FirstOrDefault(member => member.Id == playerId);

        /// <summary>Returns the team as one member may see it. Each member only gets their own ticket secret, because a
        /// secret lets anybody play as its owner.</summary>
        public BattleTeam SeenBy(long playerId)
        {
            var seen = message.Clone();
            foreach (var member in seen.Members)
                if (member.Id != playerId && member.TicketSecret.Length > 0)
                    member.TicketSecret = HiddenSecret;
            return seen;
        }
    }

    public Teams(MetaServer server)
    {
        _server = server;
        server.PlayerLeft += playerId =>
        {
            if (Find(playerId) != null)
                Leave(playerId);
        };
    }

    /// <summary>Whether the player is in a team with others. Such a player can't search alone; the search starts when
    /// the whole team is ready.</summary>
    public bool HasTeammates(long playerId) => Find(playerId)?.Message.Members.Count > 1;

    public string CodeOf(long playerId) => Require(playerId).Message.TeamId;

    public BattleTeam Create(Player owner, string queue, string? code = null)
    {
        CheckFree(owner.PlayerId);
        var size = _server.Rules.Call<int>("teamSizeOf", queue);
        MetaError.Unless(size > 1, RequestErrorCode.TeamInvalidSettings);
        var team = new Team(
            new BattleTeam
            {
                TeamId = code ?? NewCode(),
                Owner = owner.PlayerId,
                MaxSize = size,
                Members = { MemberOf(owner) },
            },
            queue
        );
        _teams.Add(team);
        SendUpdate(team, Reason.TeamCreated);
        return team.SeenBy(owner.PlayerId);
    }

    public BattleTeam Join(Player player, string code)
    {
        CheckFree(player.PlayerId);
        MetaError.Unless(code.Length > 0, RequestErrorCode.TeamEmptyId);
        var team =
            _teams.Find(team => team.Message.TeamId == code.Trim())
            ?? throw new MetaError(RequestErrorCode.TeamNotFound);
        Add(team, MemberOf(player));
        return team.SeenBy(player.PlayerId);
    }

    public void AddFakeMember(long playerId, int heroId, int grade)
    {
        var team = Require(playerId);
        var fake = new BattleTeamMember
        {
            Id = -team.Message.Members.Count,
            Name = "Dummy",
            Ready = true,
            HeroId = heroId,
            HeroCustomization = new HeroCustomization { SkinId = grade },
        };
        Add(team, fake);
    }

    /// <summary>Removes a player from their team. When the owner leaves, the team is dissolved.</summary>
    public void Leave(long playerId)
    {
        var team = Require(playerId);
        Remove(team, playerId, Reason.TeamYouLeaved);
        if (team.Message.Owner != playerId)
        {
            SendUpdate(team, Reason.TeamSomebodyLeaved);
            return;
        }
        _teams.Remove(team);
        foreach (var member in team.Humans)
        {
            SendUpdate(member.Id, new BattleTeam(), Reason.TeamSomebodyLeaved);
            SendUpdate(member.Id, new BattleTeam(), Reason.TeamDisposed);
        }
    }

    public BattleTeam Kick(long ownerId, long playerId)
    {
        var team = Require(ownerId);
        MetaError.Unless(team.Message.Owner == ownerId && playerId != ownerId, RequestErrorCode.TeamInsufficientRights);
        MetaError.Unless(team.Find(playerId) != null, RequestErrorCode.TeamNotAMember);
        Remove(team, playerId, Reason.TeamYouKicked);
        SendUpdate(team, Reason.TeamSomebodyKicked);
        return team.SeenBy(ownerId);
    }

    /// <summary>Changes whether a member is ready. The search starts when all members are ready, and stops when one of
    /// them no longer is.</summary>
    public BattleTeam SetReady(long playerId, bool isReady)
    {
        var team = Require(playerId);
        var member = team.Find(playerId)!;
        if (member.Ready == isReady)
        {
            // The search may have ended while the request was on its way. In that case nobody is ready any more, and
            // there is nothing to change.
            MetaError.Unless(!isReady, RequestErrorCode.TeamStatusIsSame);
            return team.SeenBy(playerId);
        }

        var isLastToBeReady = isReady && team.Message.Members.All(other => other == member || other.Ready);
        if (isLastToBeReady)
            StartSearch(team);
        var wasSearching = !isReady && StopSearch(team);
        member.Ready = isReady;
        SendUpdate(team, Reason.TeamReadinessUpdated);
        if (isLastToBeReady)
            SendUpdate(team, Reason.TeamJoinedMatchmaker);
        if (wasSearching)
            SendUpdate(team, Reason.TeamLeavedMatchmaker);
        return team.SeenBy(playerId);
    }

    /// <summary>Stores the match that was found for the player's team. It does nothing for a player who doesn't search
    /// with a team.</summary>
    public void MatchFound(long playerId, string matchId, string ip, int port)
    {
        if (Find(playerId) is not { IsSearching: true } team)
            return;
        team.IsSearching = false;
        team.Match = new SharedMatchmakingStatus
        {
            Status = "found",
            MatchId = matchId,
            Ip = ip,
            Port = port,
        };
    }

    /// <summary>Tells the team that its search has failed. It does nothing for a player who doesn't search with a
    /// team.</summary>
    public void SearchFailed(long playerId)
    {
        if (Find(playerId) is not { } team || !StopSearch(team))
            return;
        SetAllUnready(team);
        SendUpdate(team, Reason.TeamLeavedMatchmaker);
    }

    /// <summary>Sends all members to the match that was found. Every member's client asks for this, and the first
    /// request does it for all. Each member needs their ticket to join the match.</summary>
    public void ShareMatch(long playerId)
    {
        var team = Require(playerId);
        if (team.Match is not { } match)
            return;
        team.Match = null;
        foreach (var member in team.Humans)
            _server.Push(member.Id, MSP.Event.TEAM_STATUS_SHARE, match);
        SetAllUnready(team);
        SendUpdate(team, Reason.TeamReadinessUpdated);
    }

    /// <summary>Tells the team if a member's name, hero or style has changed.</summary>
    public void UpdateLook(long playerId)
    {
        if (Find(playerId) is not { } team || _server.FindPlayer(playerId) is not { } player)
            return;
        var member = team.Find(playerId)!;
        var before = member.Clone();
        CopyLook(member, player);
        if (!member.Equals(before))
            SendUpdate(team, Reason.TeamMembersCustomizationUpdate);
    }

    Team? Find(long playerId) => _teams.Find(team => team.Find(playerId) != null);

    Team Require(long playerId) => Find(playerId) ?? throw new MetaError(RequestErrorCode.TeamNotFound);

    void CheckFree(long playerId)
    {
        MetaError.Unless(Find(playerId) == null, RequestErrorCode.TeamAlreadyMember);
        MetaError.Unless(!_server.Matchmaker.IsSearching(playerId), RequestErrorCode.TeamInvalidMatchmakerState);
    }

    void Add(Team team, BattleTeamMember newcomer)
    {
        // An owner who is searching alone can't take new members.
        var isSearching = team.Humans.Any(member => _server.Matchmaker.IsSearching(member.Id));
        MetaError.Unless(
            team.Message.Members.Count < team.Message.MaxSize && !isSearching,
            RequestErrorCode.TeamIsFull
        );
        team.Message.Members.Add(newcomer);
        foreach (var member in team.Humans)
            SendUpdate(
                member.Id,
                team.SeenBy(member.Id),
                member == newcomer ? Reason.TeamYouJoined : Reason.TeamSomebodyJoined
            );
    }

    void Remove(Team team, long playerId, Reason reason)
    {
        StopSearch(team);
        team.Match = null;
        team.Message.Members.RemoveAll(member => member.Id == playerId);
        SetAllUnready(team);
        SendUpdate(playerId, new BattleTeam(), reason);
    }

    void StartSearch(Team team)
    {
        var humans = team.Humans;
        foreach (
            var (member, ticket) in humans.Zip(
                _server.Matchmaker.Join(team.Queue, [.. humans.Select(member => member.Id)])
            )
        )
        {
            member.TicketId = ticket.Id;
            member.TicketSecret = ticket.Secret;
        }
        team.IsSearching = true;
    }

    /// <returns>Whether there was a search.</returns>
    bool StopSearch(Team team)
    {
        if (!team.IsSearching)
            return false;
        team.IsSearching = false;
        foreach (var member in team.Humans)
        {
            _server.Matchmaker.Leave(member.Id);
            member.TicketId = "";
            member.TicketSecret = "";
        }
        return true;
    }

    static void SetAllUnready(Team team)
    {
        foreach (var member in team.Humans)
            member.Ready = false;
    }

    void SendUpdate(Team team, Reason reason)
    {
        foreach (var member in team.Humans)
            SendUpdate(member.Id, team.SeenBy(member.Id), reason);
    }

    void SendUpdate(long playerId, BattleTeam team, Reason reason) =>
        _server.Push(playerId, MSP.Event.TEAM_UPDATE, new BattleTeamUpdate { Team = team, Reason = reason });

    string NewCode()
    {
        while (true)
        {
            var code = RandomNumberGenerator.GetString("0123456789", CodeLength);
            if (_teams.All(team => team.Message.TeamId != code))
                return code;
        }
    }

    static BattleTeamMember MemberOf(Player player)
    {
        var member = new BattleTeamMember { Id = player.PlayerId };
        CopyLook(member, player);
        return member;
    }

    static void CopyLook(BattleTeamMember member, Player player)
    {
        var hero = Heroes.Owned(player, player.Formations.ActiveHeroId);
        member.Name = player.DisplayName;
        member.HeroId = hero.Id;
        member.HeroCustomization = hero.Customization.Clone();
    }
}
