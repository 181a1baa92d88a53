/*
 * Checks how touch settings are read back from storage, from the text of a single control's place
 * to a whole damaged layout and the sensitivity of the look area.
 */
using System.Numerics;
using Pexa.Client.UI.InputSystemControls;
using Pexa.Meta.Platform.MetaInputService;
using Pexa.Meta.PresentationModels;
using Pexa.Platform;

namespace Pexa.Meta.Tests;

public sealed class TouchSettingsTests
{
    /// <summary>
    /// The text needs three finite numbers for x, y and scale. A fourth part is ignored, while a
    /// missing part, NaN or empty text gives null.
    /// </summary>
    [Theory]
    [InlineData("12.5|-340|1.2", true)]
    [InlineData("12.5|-340|1.2|4", true)]
    [InlineData("12.5|-340", false)]
    [InlineData("12.5|NaN|1.2", false)]
    [InlineData("", false)]
    public void A_stored_place_is_read_whole_or_not_at_all(string text, bool isGood) =>
        Assert.Equal(
            isGood ? new UiControlTransform(new Vector2(12.5f, -340), 1.2f) : null,
            UiControlTransform.Deserialize(text)
        );

    [Fact]
    public void Damaged_values_give_a_layout_that_can_be_played()
    {
        using var session = new Session();
        var storage = session.Get<IKeyRoutingVariableStorage>();
        var touch = session.Get<IMobileGameSettings>();
        var usual = touch.ControlsTransform;
        touch.ResetCustomControls();

        storage.SetValue("tpi", 99);
        storage.SetValue("opi", 99);
        storage.SetValue("2tsk", "-300|200|50");
        storage.SetValue("2osk", -1);
        storage.SetValue("stsr", 9000);
        // The position is kept as stored, while the scale of 50 is limited to 1.3. Likewise the
        // opacity of -1 becomes 0.25 and the sensitivity of 9000 becomes 100.
        Assert.Equal(
            new UiControlTransform(new Vector2(-300, 200), 1.3f),
            touch.ControlsTransform[CoreUiControlType.Jump]
        );
        Assert.Equal(0.25f, touch.ControlsOpacity[CoreUiControlType.Jump]);
        Assert.Equal(100, touch.GetSensitivity());

        // One unreadable place discards the whole custom layout, including the readable one for
        // Jump.
        storage.SetValue("5tsk", "");
        Assert.Equal(usual, touch.ControlsTransform);
    }

    [Fact]
    public void The_look_area_gets_the_sensitivity_after_a_restart()
    {
        using var session = new Session();
        session.Get<IMobileGameSettings>().SetSensitivity(50);
        session.Get<IMobileGameSettings>().Save();
        session.Start();

        var look = session.Get<ICommonInputProvider>().Controls.Mobile.FreeLook;
        // The setting of 50 reaches the binding converted, as 10.5.
        Assert.Equal(10.5f, OnScreenMouse.GetTouchSensitivity(look).X);
    }
}
