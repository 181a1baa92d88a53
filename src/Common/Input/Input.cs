using System.Numerics;
using Engine.Entities;
using Engine.Netcode;

namespace Pexa.Common.Input;

/// <summary>What a player or a bot asks of its character in one tick.</summary>
public struct Input : IBufferElement
{
    public NetworkTick Tick { get; set; }

    /// <summary>The movement stick.</summary>
    public Vector2 Direction;
    public Vector3 CameraPosition;
    public float LookYaw;
    public float LookPitch;

    /// <summary>The held <see cref="Input.Buttons"/>.</summary>
    public int Buttons;
    public float NoClipUp;
    public float NoClipDown;

    /// <summary>The slot chosen in this tick; negative when there is none.</summary>
    public sbyte TauntSlot;

    /// <inheritdoc cref="TauntSlot"/>
    public sbyte EmojiSlot;

    /// <summary>Nothing pressed and nothing chosen. The default value would choose the first slots.</summary>
    public static Input None => new() { TauntSlot = -1, EmojiSlot = -1 };

    public void SetButton(Buttons button, bool value) =>
        Buttons = value ? Buttons | (int)button : Buttons & ~(int)button;

    /// <summary>True when at least one of the buttons is held.</summary>
    public readonly bool GetButton(Buttons button) => (Buttons & (int)button) != 0;
}
