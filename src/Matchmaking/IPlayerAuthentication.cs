namespace Pexa.Matchmaking;

public sealed record PlayerProfile(string Name, string ServiceId)
{
    public override string ToString() => $"{Name} ({ServiceId})";
}

/// <summary>The sign-in at whoever makes the matches.</summary>
public interface IPlayerAuthentication
{
    PlayerProfile LocalPlayer { get; }
    bool IsSignedIn { get; }

    Task SignIn();
}

/// <summary>The meta server knows the player already.</summary>
public sealed class NoPlayerAuthentication : IPlayerAuthentication
{
    public PlayerProfile LocalPlayer => new("", "");
    public bool IsSignedIn => true;

    public Task SignIn() => Task.CompletedTask;
}
