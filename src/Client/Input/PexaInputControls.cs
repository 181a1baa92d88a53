/*
 * Builds an action asset from JSON embedded in the assembly and offers it through typed maps. The
 * constructor loads the asset first and then wraps its maps; enabling, searching, bindings and
 * disposal are passed on to the asset, which holds their state. Only the positions of the control
 * schemes and two flags of the program are kept here.
 */
using System.Collections;
using Engine.Input;

namespace Pexa.Client.Input;

/// <summary>All input actions of the game, by name. The program has one instance.</summary>
public sealed partial class PexaInputControls : IEnumerable<InputAction>, IDisposable
{
    const string File = "DefaultPexaControls.json";

    /// <summary>
    /// Positions in controlSchemes, found on first use by Scheme; −1 means not yet looked up.
    /// </summary>
    readonly int[] _schemes = [-1, -1, -1, -1, -1];

    public PexaInputControls(InputDevices source)
    {
        // The resource is found by exactly this name. If it is missing, the stream is null and
        // StreamReader throws.
        using var text = new StreamReader(typeof(PexaInputControls).Assembly.GetManifestResourceStream(File)!);
        asset = new InputActionAsset(text.ReadToEnd(), source, File);
        Movement = new MovementActions(asset.FindMap("Movement"));
        Inventory = new InventoryActions(asset.FindMap("Inventory"));
        Combat = new CombatActions(asset.FindMap("Combat"));
        UI = new UIActions(asset.FindMap("UI"));
        Debug = new DebugActions(asset.FindMap("Debug"));
        Spectator = new SpectatorActions(asset.FindMap("Spectator"));
        Mobile = new MobileActions(asset.FindMap("Mobile"));
    }

    /// <summary>Whether the first debug key lets the hero fly, for testers. In a solo match there is no server that
    /// would refuse it.</summary>
    public bool AllowsFlying { get; set; }

    /// <summary>Whether the player turned the view near the end of the last match. Then it doesn't turn by itself at the
    /// start of the next.</summary>
    public bool TurnsView { get; set; }

    public InputActionAsset asset { get; }
    public MovementActions Movement { get; }
    public InventoryActions Inventory { get; }
    public CombatActions Combat { get; }
    public UIActions UI { get; }
    public DebugActions Debug { get; }
    public SpectatorActions Spectator { get; }
    public MobileActions Mobile { get; }

    public InputBinding? bindingMask
    {
        get => asset.BindingMask;
        set => asset.BindingMask = value;
    }
    public IReadOnlyList<InputDevice>? devices
    {
        get => asset.Devices;
        set => asset.Devices = value;
    }
    public IReadOnlyList<InputControlScheme> controlSchemes => asset.ControlSchemes;
    public IEnumerable<InputBinding> bindings => asset.Bindings;

    /// <summary>
    /// The number is a place in _schemes, not in controlSchemes, so each scheme needs its own.
    /// </summary>
    public InputControlScheme KeyboardMouseScheme => Scheme(0, "KeyboardMouse");
    public InputControlScheme GamepadScheme => Scheme(1, "Gamepad");
    public InputControlScheme XBoxScheme => Scheme(2, "XBox");
    public InputControlScheme PSScheme => Scheme(3, "PS");
    /// <summary>
    /// The spelling must equal the scheme's name in the asset, because Scheme compares the text
    /// exactly.
    /// </summary>
    public InputControlScheme DualSenceScheme => Scheme(4, "DualSence");

    /// <summary>
    /// An action without a map gives null here, and so false.
    /// </summary>
    public bool Contains(InputAction action) => action.Map?.Asset == asset;

    public void Enable() => asset.Enable();

    public void Disable() => asset.Disable();

    public InputAction? FindAction(string actionNameOrId, bool throwIfNotFound = false) =>
        asset.FindAction(actionNameOrId, throwIfNotFound);

    public int FindBinding(InputBinding bindingMask, out InputAction? action) =>
        asset.FindBinding(bindingMask, out action);

    public IEnumerator<InputAction> GetEnumerator() => asset.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Dispose() => asset.Dispose();

    /// <summary>
    /// Searches by name once and then reuses the position. If "XBox" is fourth in the asset,
    /// _schemes[2] becomes 3. An unknown name leaves −1, and the indexing throws.
    /// </summary>
    InputControlScheme Scheme(int index, string name)
    {
        if (_schemes[index] < 0)
            _schemes[index] = controlSchemes.ToList().FindIndex(scheme => scheme.Name == name);
        return controlSchemes[_schemes[index]];
    }
}
