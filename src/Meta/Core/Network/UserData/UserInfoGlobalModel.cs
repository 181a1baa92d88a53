namespace Pexa.Meta.Network;

/// <summary>The name that a new player has entered. The network chain waits for it.</summary>
public interface IUserInfoGlobalModel
{
    IReadOnlyReactiveProperty<string?> Username { get; }
    void SetUsername(string? name);
}

public sealed class UserInfoGlobalModel : IUserInfoGlobalModel, IDisposable
{
    readonly ReactiveProperty<string?> _username = new();

    public IReadOnlyReactiveProperty<string?> Username => _username;

    public void SetUsername(string? name) => _username.Value = name;

    public void Dispose() => _username.Dispose();
}
