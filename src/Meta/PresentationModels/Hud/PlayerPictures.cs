using Engine.UI;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Player;
using Pexa.Meta.Models.Profile;

namespace Pexa.Meta.PresentationModels;

/// <summary>Has the pictures of all players made before a death card or the result of the round shows them.</summary>
public sealed class PlayerPictures(
    IAssetPreloaderEventReceiver receiver,
    ISocialProfileDataProvider items,
    UserInterface ui
) : IInitializable, ITickable, IDisposable
{
    /// <summary>Frames from one picture to the next. Most are portraits, and drawing one takes a while.</summary>
    const int Interval = 4;

    readonly HashSet<string> _known = [];
    readonly Queue<string> _missing = [];
    int _frame;

    public void Initialize() => receiver.PlayerJoined += Add;

    public void Dispose() => receiver.PlayerJoined -= Add;

    public void Tick()
    {
        if (++_frame % Interval == 0 && _missing.TryDequeue(out var path))
            ui.Sprites.Load(path).Subscribe();
    }

    void Add(Skin skin, SocialProfile profile)
    {
        Add(RoundResultPlayerInfoPresentationModel.PortraitOf(skin));
        Add(items.GetAvatarPath(profile.AvatarId));
        Add(items.GetFrameColor(profile.FrameId));
        Add(items.GetBackgroundPath(profile.BackgroundId));
    }

    void Add(ProfileCustomization item)
    {
        Add(item.Image);
        Add(item.AvatarFrame);
        Add(item.Decor);
    }

    void Add(string? path)
    {
        if (!string.IsNullOrEmpty(path) && _known.Add(path))
            _missing.Enqueue(path);
    }
}
