namespace Pexa.Common.Input;

/// <summary>The input of a player or a bot for their character in one tick.</summary>
[Sync]
public struct Input : ICommand
{
    public NetworkTick Tick { get; set; }

    /// <summary>Direction of the movement stick.</summary>
    public Vector2 Direction;
    public Vector3 CameraPosition;
    public float LookYaw;
    public float LookPitch;

    /// <summary>The held <see cref="Input.Buttons"/>.</summary>
    public int Buttons;
    public float NoClipUp;
    public float NoClipDown;

    /// <summary>The taunt slot chosen in this tick, or -1.</summary>
    public sbyte TauntSlot;

    /// <summary>The emoji slot chosen in this tick, or -1.</summary>
    public sbyte EmojiSlot;

    /// <summary>A command with nothing pressed and nothing chosen. The default value would choose slot 0.</summary>
    public static Input None => new() { TauntSlot = -1, EmojiSlot = -1 };

    public void SetButton(Buttons button, bool value) =>
        Buttons = value ? Buttons | (int)button : Buttons & ~(int)button;

    /// <summary>Returns true when at least one of the buttons is held.</summary>
    public readonly bool GetButton(Buttons button) => (Buttons & (int)button) != 0;

    /// <summary>Rounds the view to steps that are too small to notice. So it stays equal for several ticks, and takes
    /// hardly any space in a packet.</summary>
    public void RoundView()
    {
        const float StepsPerMetre = 4,
            StepsPerDegree = 2;

        CameraPosition = new Vector3(
            Round(CameraPosition.X, StepsPerMetre),
            Round(CameraPosition.Y, StepsPerMetre),
            Round(CameraPosition.Z, StepsPerMetre)
        );
        LookYaw = Round(LookYaw, StepsPerDegree);
        LookPitch = Round(LookPitch, StepsPerDegree);

        static float Round(float value, float steps) => MathF.Round(value * steps) / steps;
    }

    /// <summary>Corrects a received command: numbers become finite, stick and slots are limited to their ranges, and
    /// the view is rounded as on each client. Free flight and debug buttons are only allowed for testers.</summary>
    public void Sanitize(bool allowsCheats)
    {
        const int DebugButtons = unchecked((int)0xF000_0000);
        const float Far = 100_000;

        Direction = new Vector2(Limit(Direction.X, 1), Limit(Direction.Y, 1));
        CameraPosition = new Vector3(
            Limit(CameraPosition.X, Far),
            Limit(CameraPosition.Y, Far),
            Limit(CameraPosition.Z, Far)
        );
        LookYaw = Limit(LookYaw, 720);
        LookPitch = Limit(LookPitch, 720);
        RoundView();
        NoClipUp = allowsCheats ? Limit(NoClipUp, 1) : 0;
        NoClipDown = allowsCheats ? Limit(NoClipDown, 1) : 0;
        TauntSlot = Slot(TauntSlot);
        EmojiSlot = Slot(EmojiSlot);
        if (!allowsCheats)
            Buttons &= ~DebugButtons;

        static float Limit(float value, float limit) => float.IsFinite(value) ? Math.Clamp(value, -limit, limit) : 0;
        static sbyte Slot(sbyte slot) => slot is >= 0 and < WheelSlot.MaxSlots ? slot : (sbyte)-1;
    }
}
