using System.Numerics;
using Engine.Reactive;
using Engine.Rendering;
using Pexa.Common.Character;
using Pexa.Common.Player;

namespace Pexa.Meta.PresentationModels;

public enum SkinLoadedStatus
{
    NotLoaded,
    Loading,
    Loaded,
}

/// <summary>What a slot of the renderer shows. The position counts only when a new hero is made.</summary>
public record struct CharacterParams(Skin Skin, Vector3 Position = default);

/// <summary>Draws live heroes, or one pickup, into a texture for the menus. Heroes stand in numbered slots, which <c>id</c>
/// names. Calls take effect over the next frames; the statuses say when. The camera looks along -Z, so +X is to the left.</summary>
public interface ICharacterRenderer
{
    /// <summary>Of the screen's size, unless another was asked for.</summary>
    RenderTexture RenderTexture { get; }

    IReadOnlyReactiveProperty<SkinLoadedStatus> PickupStatus { get; }

    /// <summary>The present status, then each change.</summary>
    IObservable<SkinLoadedStatus> LoadedStatus(int id = 0);
    SkinLoadedStatus GetLoadedStatus(int id = 0);
    void SetAndLoadCharacter(CharacterParams param, int id = 0);

    /// <summary>Only remembers the hero; <see cref="LoadCharacter"/> shows him.</summary>
    void SetCharacter(CharacterParams param, int id = 0);
    void LoadCharacter(int id);

    /// <param name="angle">Degrees.</param>
    void RotateCharacter(float angle, int id = 0);

    /// <summary>Does nothing in the frame in which the hero was asked for.</summary>
    void UnloadCharacter(int id = 0);

    /// <summary>Waits for the slot's hero if he is still loading.</summary>
    void ShowTaunt(int tauntId, float startTime = 0, int id = 0, bool muteSound = false);
    void StopTaunt(int id = 0);
    IObservable<bool> TauntPlayingState(int id = 0);
    bool GetTauntPlayingState(int id = 0);

    /// <summary>A pickup that is shown already in that skin keeps its placement.</summary>
    void SetPickup(
        int pickupId,
        int skinId,
        float initialScale = 1,
        Vector3 initialPosition = default,
        Quaternion initialRotation = default
    );
    void RotatePickup(float angle);
    void UnloadPickup();

    /// <summary>Switching off removes the heroes; switching on, in a later frame, brings them back.</summary>
    void SetActive(bool active);
    void SetFullScreen();
    void SetCustomTexture();

    /// <summary>Draws what the camera looks at at a point of the texture (0 to 1, from the lower left), scaled by a factor. The
    /// framing is remembered under its holder, if there is one.</summary>
    void UpdateCenter(object? holder, Vector2 center, float relativeHeight);

    /// <summary>Falls back to the framing of the youngest other holder.</summary>
    void ResetCenter(object holder);
    void ResetCamera();
    void SetCustomCamera();
    void ClearRenderTexture();
}

/// <summary>The colours that players choose for skin and hair. Ids count from 1; others are transparent black.</summary>
public interface IColorPalette
{
    Color GetColorById(ushort id);

    /// <summary>Writes into the places that <paramref name="outColors"/> already has.</summary>
    void GetColorsByIds(IReadOnlyList<ushort> ids, IList<Color> outColors);
}

public interface ICharacterSkinsCollection
{
    CharacterSkinReference GetSkin(int index);
}

public interface ICharacterDiffRenderer
{
    /// <summary>Lets what differs from another grade shine on a slot's hero, once he is loaded. Disposing stops it.</summary>
    IDisposable AnimateDiff(Skin otherSkin, int currentCharacterId);
}
