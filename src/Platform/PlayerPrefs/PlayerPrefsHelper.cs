/*
 * Gives each menu preference a getter and a setter that share one key and fix the type of the
 * value. The class keeps no state: values live in the preferences object that is passed in. Some
 * getters let the caller choose the result for a missing value, the others rely on the default of
 * PlayerPrefsBase.
 */
using Quorl;

namespace Pexa.Platform;

/// <summary>Typed access to the preferences of the menus.</summary>
public static class PlayerPrefsHelper
{
    /// <summary>
    /// Stored values are found by these strings, so changing one makes values saved under it
    /// unreachable.
    /// </summary>
    const string CurrencyAnimation = "currency_animation_key",
        Crash = "LastReportedTimeCrash",
        Leaderboard = "core_leaderboard_state_key",
        Pickup = "last_equipped_pickup",
        Policy = "PrivacyPolicyAgreed",
        Payment = "CheatPaymentSystem";

    /// <summary>
    /// Each currency has its own entry: type 3 is read from currency_animation_key_3. The setter
    /// must build the same key.
    /// </summary>
    public static long GetLastCurrencyAnimationValue(this PlayerPrefsBase prefs, int currencyType) =>
        prefs.GetLong($"{CurrencyAnimation}_{currencyType}");

    public static void SetLastCurrencyAnimationValue(this PlayerPrefsBase prefs, int currencyType, long value) =>
        prefs.SetLong($"{CurrencyAnimation}_{currencyType}", value, true);

    public static long GetLastReportedTimeCrash(this PlayerPrefsBase prefs) => prefs.GetLong(Crash);

    public static void SetLastReportedTimeCrash(this PlayerPrefsBase prefs, long value) => prefs.SetLong(Crash, value);

    public static bool GetLeaderboardStateValue(this PlayerPrefsBase prefs, bool defaultValue) =>
        prefs.GetBool(Leaderboard, defaultValue);

    public static void SetLeaderboardStateValue(this PlayerPrefsBase prefs, bool value) =>
        prefs.SetBool(Leaderboard, value, true);

    public static int GetLastEquippedPickup(this PlayerPrefsBase prefs, int defaultValue) =>
        prefs.GetInt(Pickup, defaultValue);

    public static void SetLastEquippedPickup(this PlayerPrefsBase prefs, int value) =>
        prefs.SetInt(Pickup, value, true);

    public static bool GetPrivacyPolicyAgreed(this PlayerPrefsBase prefs) => prefs.GetBool(Policy);

    public static void SetPrivacyPolicyAgreed(this PlayerPrefsBase prefs, bool value) =>
        prefs.SetBool(Policy, value, true);

    /// <summary>
    /// Reads the entry that SetCheatPaymentSystem writes, although the names differ.
    /// </summary>
    public static int GetCheatPaymentType(this PlayerPrefsBase prefs) => prefs.GetInt(Payment);

    public static void SetCheatPaymentSystem(this PlayerPrefsBase prefs, int value) =>
        prefs.SetInt(Payment, value, true);
}
