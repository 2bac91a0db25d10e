namespace Pellwicks.Tovrin.NetParty;

// Stand-ins until the launcher and the expedition state have these members. Theirs then take over by themselves.
internal static class Pending
{
    public static void CaptureReconnectState(this NetworkSessionLauncher launcher, CoopNetworkPlayer player) { }

    public static void EvaluateNetworkPartyDefeat(this NetworkSessionLauncher launcher, TovrinGame game) { }

    public static void HandleRoleChange(this NetworkSessionLauncher launcher, CoopNetworkPlayer player, HeroRoleId role) { }

    public static void HandleBlessingSelection(this NetworkSessionLauncher launcher, CoopNetworkPlayer player, BlessingId blessing) { }
}
