import './cordova'
import './hands'
