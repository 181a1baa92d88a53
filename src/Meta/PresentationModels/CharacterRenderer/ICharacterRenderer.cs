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

/// <summary>What a slot of the renderer shows. The position is used only when a new hero is created.</summary>
public record struct CharacterParams(Skin Skin, Vector3 Position = default);

/// <summary>Draws live heroes, or one pickup, into a texture for the menus. Heroes stand in numbered
/// slots, which <c>id</c> names. Calls take effect over the next frames; the statuses say when. The camera
/// looks along -Z, so +X is to the left.</summary>
public interface ICharacterRenderer
{
    /// <summary>The texture that everything is drawn into. Its size follows the screen, unless
    /// <see cref="SetCustomTexture"/> was called.</summary>
    RenderTexture RenderTexture { get; }

    IReadOnlyReactiveProperty<SkinLoadedStatus> PickupStatus { get; }

    /// <summary>Emits the present status, then each change.</summary>
    IObservable<SkinLoadedStatus> LoadedStatus(int id = 0);
    SkinLoadedStatus GetLoadedStatus(int id = 0);
    void SetAndLoadCharacter(CharacterParams param, int id = 0);

    /// <summary>Only remembers the hero; <see cref="LoadCharacter"/> shows them.</summary>
    void SetCharacter(CharacterParams param, int id = 0);
    void LoadCharacter(int id);

    /// <param name="angle">Degrees.</param>
    void RotateCharacter(float angle, int id = 0);

    /// <summary>Removes the slot's hero. Does nothing in the frame in which the hero was requested.</summary>
    void UnloadCharacter(int id = 0);

    /// <summary>Plays a taunt on the slot's hero, after waiting for the hero to load.</summary>
    void ShowTaunt(int tauntId, float startTime = 0, int id = 0, bool muteSound = false);
    void StopTaunt(int id = 0);
    IObservable<bool> TauntPlayingState(int id = 0);
    bool GetTauntPlayingState(int id = 0);

    /// <summary>Shows a pickup. One that is already shown in this skin
    /// keeps its position, rotation and scale.</summary>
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

    /// <summary>Shifts the picture so that the camera's target appears at <paramref name="center"/> (0 to 1, from the
    /// lower left of the texture), and scales it. The framing is remembered for its holder, if there is one.</summary>
    void UpdateCenter(object? holder, Vector2 center, float relativeHeight);

    /// <summary>Forgets the holder's framing, and returns to the newest framing of another holder.</summary>
    void ResetCenter(object holder);
    void ResetCamera();
    void SetCustomCamera();
    void ClearRenderTexture();
}

/// <summary>The colours that players choose for skin and hair. Ids count
/// from 1; others are transparent black.</summary>
public interface IColorPalette
{
    Color GetColorById(ushort id);

    /// <summary>Overwrites the elements that <paramref name="outColors"/> already has, and adds none.</summary>
    void GetColorsByIds(IReadOnlyList<ushort> ids, IList<Color> outColors);
}

public interface ICharacterSkinsCollection
{
    CharacterSkinReference GetSkin(int index);
}

public interface ICharacterDiffRenderer
{
    /// <summary>Makes the parts of a slot's hero shine that differ from another grade, once the hero is
    /// loaded. Disposing the result stops that.</summary>
    IDisposable AnimateDiff(Skin otherSkin, int currentCharacterId);
}
