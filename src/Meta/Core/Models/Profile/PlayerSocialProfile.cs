using System.Reactive;
using pexaDTO;

namespace Pexa.Meta.Models.Profile;

public interface IPlayerSocialProfile
{
    /// <summary>Fires after each update, when <see cref="CurrentProfile"/> is already the new profile.</summary>
    IObservable<Unit> OnUpdate { get; }

    SocialProfile CurrentProfile { get; }

    /// <summary>Replaces the current profile by a copy of this one.</summary>
    void Update(SocialProfile profile);
}

public sealed class PlayerSocialProfile : IPlayerSocialProfile
{
    readonly ReactiveEvent<Unit> _onUpdate = new();

    public IObservable<Unit> OnUpdate => _onUpdate;
    public SocialProfile CurrentProfile { get; private set; } = new();

    public void Update(SocialProfile profile)
    {
        CurrentProfile = profile.Clone();
        _onUpdate.Raise(Unit.Default);
    }
}
