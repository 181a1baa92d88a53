using pexaDTO;

namespace Pexa.Servers;

/// <summary>Describes players for logins and for other players.</summary>
static class Profiles
{
    public static int RoadmapLevel(Rules rules, Player player) =>
        rules.Call<int>("getOrtellPathLevel", player.PlayerProgress.StylePoints);

    /// <summary>Prepares the player for a new session, and returns the first answer of the session.</summary>
    public static ExtendedPlayer Welcome(MetaCall call)
    {
        call.Player.Permissions = (int)(call.Server.IsTester ? quibDTO.Permission.Cheater : quibDTO.Permission.None);
        call.Player.LogData.SessionNumber++;
        Days.Start(call);
        Store.PaySubscriptions(call);
        call.Session.WatchPromos(call.Calendar.NextDay);
        return Extended(call, call.Player);
    }

    /// <summary>Returns the player with their own accounts, and with the accounts of the session that belong to other
    /// players. The client lets the user choose between these players.</summary>
    public static ExtendedPlayer Extended(MetaCall call, Player player)
    {
        var own = call.Players.AccountsOf(player.PlayerId);
        var foreign = call
            .Session.Accounts.Except(own)
            .Select(account => OwnerOf(call, account))
            .OfType<ExtendedPlayerAccount>();
        return new ExtendedPlayer
        {
            PrimaryPlayer = player,
            PrimaryAccount = call.Session.Login,
            Timestamp = Stamp.At(call.Now),
            AdminLogDemand = call.Server.LogsWantedSince is { } since ? Stamp.At(since) : null,
            AllAccounts = { own.Select(account => Describe(call, account, player)), foreign },
        };
    }

    /// <summary>Returns an account with a short description of its player; null if it has no player.</summary>
    public static ExtendedPlayerAccount? OwnerOf(MetaCall call, quibDTO.Account account) =>
        call.Players.FindPlayer(account) is { } id && call.Players.Load(id) is { } owner
            ? Describe(call, account, owner.Player)
            : null;

    static ExtendedPlayerAccount Describe(MetaCall call, quibDTO.Account account, Player player) =>
        new()
        {
            Account = account,
            ShortPlayer = new ShortPlayer
            {
                PlayerId = player.PlayerId,
                DisplayName = player.DisplayName,
                StylePoints = player.PlayerProgress.StylePoints,
                OrtellPathLevel = RoadmapLevel(call.Rules, player),
            },
        };
}
