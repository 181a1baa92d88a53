namespace Pexa.Matchmaking;

public sealed record PlayerProfile(string Name, string ServiceId)
{
    public override string ToString() => $"{Name} ({ServiceId})";
}

/// <summary>Signs the player in at the service that runs the matchmaking.</summary>
public interface IPlayerAuthentication
{
    PlayerProfile LocalPlayer { get; }
    bool IsSignedIn { get; }

    Task SignIn();
}

/// <summary>Needs no sign-in, because the meta server runs the matchmaking and knows the player already.</summary>
public sealed class NoPlayerAuthentication : IPlayerAuthentication
{
    public PlayerProfile LocalPlayer => new("", "");
    public bool IsSignedIn => true;

    public Task SignIn() => Task.CompletedTask;
}
