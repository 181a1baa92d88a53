using Engine.Rendering;
using Pexa.Common.Player;

namespace Pexa.Meta.PresentationModels;

public enum SkinLoadedStatus
{
    NotLoaded,
    Loading,
    Loaded,
}

/// <summary>A hero as he is to be shown, and where he stands in the renderer's world.</summary>
public record struct CharacterParams(Skin Skin, Vector3 Position = default);

/// <summary>Draws the heroes and pickups of the menus into one texture. Each hero has a slot, named by
/// <c>id</c>.</summary>
public interface ICharacterRenderer
{
    RenderTexture? RenderTexture { get; }
    IReadOnlyReactiveProperty<SkinLoadedStatus> PickupStatus { get; }

    /// <summary>Now, and at each change.</summary>
    IObservable<SkinLoadedStatus> LoadedStatus(int id = 0);
    SkinLoadedStatus GetLoadedStatus(int id = 0);
    void SetAndLoadCharacter(CharacterParams param, int id = 0);
    void SetCharacter(CharacterParams param, int id = 0);
    void LoadCharacter(int id);

    /// <summary>By so many degrees.</summary>
    void RotateCharacter(float angle, int id = 0);
    void UnloadCharacter(int id = 0);
    void ShowTaunt(int tauntId, float startTime = 0, int id = 0, bool muteSound = false);
    void StopTaunt(int id = 0);

    /// <summary>Now, and at each change.</summary>
    IObservable<bool> TauntPlayingState(int id = 0);
    bool GetTauntPlayingState(int id = 0);
    void SetPickup(
        int pickupId,
        int skinId,
        float initialScale = 1,
        Vector3 initialPosition = default,
        Quaternion initialRotation = default
    );
    void RotatePickup(float angle);
    void UnloadPickup();
    void SetActive(bool active);
    void SetFullScreen();
    void SetCustomTexture();

    /// <summary>Frames the hero in a part of the screen, given as shares from its lower left, until the holder resets
    /// that.</summary>
    void UpdateCenter(object holder, Vector2 center, float relativeHeight);
    void ResetCenter(object holder);
    void ResetCamera();
    void SetCustomCamera();
    void ClearRenderTexture();
}
